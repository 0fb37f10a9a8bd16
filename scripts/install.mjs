// Set-up that the commands share: on a fresh machine there is nothing but Node and npm.
import { spawnSync } from 'node:child_process'
import { existsSync, readFileSync } from 'node:fs'
import { findChromium } from './browser.mjs'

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

if (!installed()) mustRun('npm', 'ci', '--no-audit', '--no-fund', '--loglevel', 'error')

/** For tests and benches. */
export function installBrowser() {
  if (findChromium()) return
  console.log('No Chromium found; installing it.')
  run('apt-get', 'update', '-q')
  if (['chromium-headless-shell', 'chromium'].some((name) => run('apt-get', 'install', '-y', '-q', name)))
    return
  console.error('Chromium or Chrome is needed: install it, or name its path in CHROMIUM_PATH.')
  process.exit(1)
}
