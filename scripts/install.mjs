// Set-up that `npm start` and `npm test` share: on a fresh machine there is nothing but Node and npm.
import { spawnSync } from 'node:child_process'
import { existsSync, readFileSync } from 'node:fs'

export function run(command, ...args) {
  const { status, error } = spawnSync(command, args, { stdio: 'inherit' })
  if (error) console.error(error.message)
  return status === 0
}

export function mustRun(command, ...args) {
  if (!run(command, ...args)) {
    console.error(`\nStopped: "${[command, ...args].join(' ')}" failed.`)
    process.exit(1)
  }
}

const [major, minor] = process.versions.node.split('.').map(Number)
if (major < 20 || (major === 20 && minor < 19)) {
  console.error(`Node 20.19 or later is needed; this is ${process.version}.`)
  process.exit(1)
}

/** What npm wrote down at the last installation, to see whether the lock file has moved on since. */
function installed() {
  const record = 'node_modules/.package-lock.json'
  if (!existsSync(record)) return false
  const { packages } = JSON.parse(readFileSync(record, 'utf8'))
  const wanted = JSON.parse(readFileSync('package-lock.json', 'utf8')).packages
  return Object.entries(wanted).every(
    ([path, { version, optional }]) => !path || optional || packages[path]?.version === version,
  )
}

if (!installed()) mustRun('npm', 'ci', '--no-audit', '--no-fund')
