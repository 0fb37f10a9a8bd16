/*
 * Lets administrators list, add and change templates of how many lessons a licence requires.
 * Creating and replacing share `read`, which checks the whole form, and both kinds of change go
 * through `ownTemplate`, which protects the default templates.
 */
import { add, find, flag, form, list, missing, number, only, refuse, text, type Request } from './answers'
import { licensesRequirements } from './reference-data'

const counts = [
  'basicTheories',
  'specialTheories',
  'overlands',
  'highways',
  'nights',
  'instructions',
  'normals',
] as const

/** What a form says of a template that is the school's own. */
function read({ body }: Request) {
  // Errors are gathered by field and refused together, so the form can mark them all at once.
  const errors: Record<string, string> = {}
  const sent = form(body, { name: text, licenses: list(Number), active: flag })
  const { name, licenses, active } = sent
  if (!name) errors.name = missing
  if (!licenses.length) errors.licenses = 'Bitte wählen Sie mindestens eine Klasse.'
  // A count that yields no number becomes 0 and is accepted.
  const numbers = counts.map((count) => [count, number(body[count]) ?? 0] as const)
  for (const [count, value] of numbers)
    if (!Number.isInteger(value) || value < 0 || value > 99)
      errors[count] = 'Bitte geben Sie eine ganze Zahl von 0 bis 99 an.'
  if (Object.keys(errors).length) refuse(errors)
  // `name` can't be empty here, as `refuse` has already ended such a request.
  return {
    name: name!,
    licenses,
    active,
    ...(Object.fromEntries(numbers) as Record<(typeof counts)[number], number>),
    theoryExam: flag(body.requireTheoryExam),
    practiceExam: flag(body.requirePracticeExam),
  }
}

function ownTemplate({ school, params }: Request) {
  const template = find(licensesRequirements(school), params.id)
  if (template.isDefault) refuse({ id: 'Standardvorlagen lassen sich nicht ändern.' })
  return template
}

/**
 * In `PUT`, `ownTemplate` runs before `read`, so a default template is refused whatever the form
 * says. `Object.assign` then changes the stored template and keeps its id.
 */
export const templatesOfRequirements = only(['school-administrator'], {
  'GET /license-requirements': ({ school }) => licensesRequirements(school),
  'POST /license-requirements': (request) =>
    add(licensesRequirements(request.school), { isDefault: false, ...read(request) }),
  'PUT /license-requirements/:id': (request) => Object.assign(ownTemplate(request), read(request)),
  'PATCH /license-requirements/:id/active-status': (request) => {
    ownTemplate(request).active = flag(request.body.active)
  },
})
