import type { Server } from 'node:http'
import type { Connect, Plugin } from 'vite'
import { answer } from './server'
import { acceptConnections } from './websocket'

/** Serves a small driving school beside the program, for development, demonstration and tests. */
export function localService(): Plugin {
  const attach = ({ middlewares, httpServer }: { middlewares: Connect.Server; httpServer: unknown }) => {
    middlewares.use((request, response, next) => void answer(request, response, next))
    const server = httpServer as Server | null
    if (!server) return
    acceptConnections(server)
    server.once('listening', () => {
      console.log('\n  Sign in as admin, teacher, student or parent, password fahrschule.\n')
    })
  }
  return { name: 'local-service', configureServer: attach, configurePreviewServer: attach }
}
