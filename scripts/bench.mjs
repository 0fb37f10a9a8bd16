// Runs every `*.bench.ts` of the project, or those whose path holds a word: `npm run bench calendar`. One that ends above a
// limit runs once more at the end, and counts only then.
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

/** Runs them, and gives those that end above a limit. */
async function aboveLimit(files) {
  const found = []
  for (const file of files) {
    console.log(`\n${file}`)
    process.exitCode = 0
    await runnerImport(`./${file}`, config)
    if (process.exitCode) found.push(file)
  }
  return found
}

// A machine that others keep busy is slow for minutes: the second run comes after all the first ones.
const above = await aboveLimit(await aboveLimit(files))
if (above.length) console.error(`\nAbove a limit twice: ${above.join(', ')}`)
process.exitCode = above.length ? 1 : 0
