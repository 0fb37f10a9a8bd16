// The service's texts come while the program does.
import type { Plugin } from 'vite'

let service = ''

export const preload = (): Plugin => ({
  name: 'preload',
  apply: 'build',
  configResolved({ env }) {
    service = ((env.VITE_API_HOST as string | undefined) ?? '').replace(/\/+$/, '')
  },
  transformIndexHtml: () => [
    {
      tag: 'link',
      attrs: {
        rel: 'preload',
        as: 'fetch',
        crossorigin: true,
        fetchpriority: 'low',
        href: `${service}/api/v1/locales`,
      },
      injectTo: 'head',
    },
  ],
})
