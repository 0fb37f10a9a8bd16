import type { Server } from 'node:http'
import { resolve } from 'node:path'
import { runnerImport, type Connect, type Plugin } from 'vite'

/** Built files have their content in their name: browsers ask for them once, as behind any real server. */
const keep: Connect.NextHandleFunction = (_, response, next) => {
  const send = response.writeHead.bind(response) as (status: number, headers: object) => typeof response
  const writeHead = (status: number, headers: object) =>
    send(status, { ...headers, 'Cache-Control': 'max-age=31536000, immutable' })
  Object.assign(response, { writeHead })
  next()
}

/** Serves a small driving school beside the program, for development, demonstration and tests. */
export function localService(): Plugin {
  async function attach({ middlewares, httpServer }: { middlewares: Connect.Server; httpServer: unknown }) {
    const { module } = await runnerImport<typeof import('./server.ts')>('./local-service/server.ts')
    middlewares.use((request, response, next) => void module.answer(request, response, next))
    const server = httpServer as Server | null
    if (!server) return
    module.acceptConnections(server)
    // It stands still while a large school begins. A connection on which a request came meanwhile must not count as idle.
    server.keepAliveTimeout = 60_000
    server.once('listening', () => {
      console.log('\n  Sign in as admin, teacher, student or parent, password fahrschule.\n')
    })
  }
  return {
    name: 'local-service',
    configureServer(server) {
      // Each change of the service begins the school anew.
      const folder = resolve('local-service')
      server.watcher.on('change', (file) => file.startsWith(folder) && void server.restart())
      return attach(server)
    },
    configurePreviewServer(server) {
      server.middlewares.use('/assets', keep)
      return attach(server)
    },
  }
}
