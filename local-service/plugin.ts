import type { Plugin } from 'vite'

export function localService(): Plugin {
  return { name: 'local-service' }
}
