import type { Server } from 'node:http'
import { runnerImport, type Connect, type Plugin } from 'vite'

/** Serves a small driving school beside the program, for development, demonstration and tests. */
export function localService(): Plugin {
  async function attach({ middlewares, httpServer }: { middlewares: Connect.Server; httpServer: unknown }) {
    const { module } = await runnerImport<typeof import('./server.ts')>('./local-service/server.ts')
    middlewares.use((request, response, next) => void module.answer(request, response, next))
    const server = httpServer as Server | null
    if (!server) return
    module.acceptConnections(server)
    server.once('listening', () => {
      console.log('\n  Sign in as admin, teacher, student or parent, password fahrschule.\n')
    })
  }
  return { name: 'local-service', configureServer: attach, configurePreviewServer: attach }
}
