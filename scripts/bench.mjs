// Runs every `*.bench.ts` of the project, or those whose path holds a word: `npm run bench calendar`.
import { readdirSync } from 'node:fs'
import { resolve } from 'node:path'
import { installBrowser } from './install.mjs'

// Without a word, loading a bench makes each build of this process one for development.
process.env.NODE_ENV = 'production'
installBrowser()
const { runnerImport } = await import('vite')
const [word = ''] = process.argv.slice(2)
const config = { configFile: false, resolve: { alias: { '@': resolve('src') } } }
for (const folder of ['src', 'tests'])
  for (const file of readdirSync(folder, { recursive: true, encoding: 'utf8' }))
    if (file.endsWith('.bench.ts') && `${folder}/${file}`.includes(word)) {
      console.log(`\n${folder}/${file}`)
      await runnerImport(`./${folder}/${file}`, config)
    }
