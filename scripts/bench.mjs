// Runs every `*.bench.ts` of the project, or those whose path holds a word: `npm run bench calendar`. One that ends above a
// limit runs once more, and only then counts.
import { readdirSync } from 'node:fs'
import { resolve } from 'node:path'
import { installBrowser } from './install.mjs'

// Without a word, loading a bench makes each build of this process one for development.
process.env.NODE_ENV = 'production'
installBrowser()
const { runnerImport } = await import('vite')
const [word = ''] = process.argv.slice(2)
const config = { configFile: false, resolve: { alias: { '@': resolve('src') } } }
const files = ['src', 'tests']
  .flatMap((folder) =>
    readdirSync(folder, { recursive: true, encoding: 'utf8' }).map((file) => `${folder}/${file}`),
  )
  .filter((file) => file.endsWith('.bench.ts') && file.includes(word))

/** Says whether a bench stays within its limits. */
async function passes(file) {
  console.log(`\n${file}`)
  process.exitCode = 0
  await runnerImport(`./${file}`, config)
  return process.exitCode === 0
}

let code = 0
for (const file of files)
  // What the machine did besides doesn't come twice.
  if (!(await passes(file)) && !(await passes(file))) code = 1
process.exitCode = code
