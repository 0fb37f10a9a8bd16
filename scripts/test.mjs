// Every check of the project, from a fresh clone: format, lint, types, tests, and the journeys in a real browser.
import { spawn } from 'node:child_process'
import { existsSync, mkdtempSync, readFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { installBrowser, run } from './install.mjs'

installBrowser()

/** Runs a script of package.json beside others; gives its name when it fails. */
const check = (name) =>
  new Promise((resolve) => {
    spawn('npm', ['run', '--silent', name], { stdio: 'inherit' }).on('close', (code) =>
      resolve(code ? name : ''),
    )
  })
const failures = (await Promise.all(['format', 'lint', 'types'].map(check))).filter(Boolean)
if (failures.length) {
  console.error(`\nStopped: ${failures.join(', ')} failed.`)
  process.exit(1)
}

const reports = mkdtempSync(join(tmpdir(), 'tests-'))
const unitReport = join(reports, 'unit.json')
const journeyReport = join(reports, 'journeys.json')
process.env.PLAYWRIGHT_JSON_OUTPUT_NAME = journeyReport

const ok = [
  run('npx', 'vitest', 'run', '--reporter=default', '--reporter=json', `--outputFile.json=${unitReport}`),
  run('npx', 'playwright', 'test', '--reporter=list,json'),
].every(Boolean)

const read = (file) => (existsSync(file) ? JSON.parse(readFileSync(file, 'utf8')) : {})
const unit = read(unitReport)
const { expected = 0, flaky = 0, unexpected = 0 } = read(journeyReport).stats ?? {}
const passed = (unit.numPassedTests ?? 0) + expected + flaky
const failed = (unit.numFailedTests ?? 0) + unexpected
console.log(`\n${passed} passed, ${failed} failed`)
process.exit(ok && !failed ? 0 : 1)
