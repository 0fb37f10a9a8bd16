// Builds the program and serves it together with the local driving school.
import { createServer } from 'node:net'
import { mustRun } from './install.mjs'

const port = Number(process.env.PORT ?? 5173)
const isFree = await new Promise((resolve) => {
  const server = createServer()
  server.once('error', () => resolve(false))
  server.listen(port, 'localhost', () => server.close(() => resolve(true)))
})
if (!isFree) {
  const url = `http://localhost:${port}`
  const page = await fetch(url, { signal: AbortSignal.timeout(3000) }).then((answer) => answer.text(), String)
  console.error(
    page.includes('quorvia')
      ? `The program already runs at ${url}.`
      : `Port ${port} is taken by another program. Set another one: PORT=${port + 1} npm start`,
  )
  process.exit(1)
}

// A folder for each port, so that no start or build empties what another one serves.
const target = ['--bypass-lock', '--outDir', `node_modules/.cache/start-${port}`]
mustRun('npx', 'vite', 'build', '--logLevel', 'warn', ...target)
mustRun('npx', 'vite', 'preview', ...target)
