/*
 * Narrows templates by licence and by a piece of their description. Both must fit; an empty filter
 * lets everything through, while a chosen licence drops templates without one.
 */
import type { ServiceTemplate } from '@/services/StudentServiceTemplatesApi'

const plain = (text: string | null) => (text ?? '').trim().toLowerCase()

export const filtered = <Template extends Pick<ServiceTemplate, 'description' | 'licenseId'>>(
  templates: readonly Template[],
  { licenseId, text }: { licenseId: number | null; text: string | null },
) =>
  templates.filter(
    (one) => (!licenseId || one.licenseId === licenseId) && plain(one.description).includes(plain(text)),
  )
