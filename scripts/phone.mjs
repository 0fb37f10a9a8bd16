// Builds the program for phones and brings it into the projects android/ and ios/, which the platforms' tools then build.
import { spawnSync } from 'node:child_process'
import { readFileSync, writeFileSync } from 'node:fs'

const [major, minor] = process.versions.node.split('.').map(Number)
if (major < 22 || (major === 22 && minor < 13)) {
  console.log(`The phone app needs Node 22.13 or later; this is ${process.version}. npm lends a newer one.`)
  const again = ['--yes', '--package=node@22', '--', 'node', ...process.argv.slice(1)]
  const { status } = spawnSync('npx', again, { stdio: 'inherit' })
  process.exit(status ?? 1)
}

const { mustRun } = await import('./install.mjs')
const { runnerImport } = await import('vite')
const { module } = await runnerImport('./scripts/settings.ts')
const { appId, webAppHost, developmentWebAppHost } = await module.phoneSettings().catch(({ message }) => {
  console.error(`\nStopped:\n${message}`)
  process.exit(1)
})
mustRun('npm', 'run', '--silent', 'build', '--', '--logLevel', 'warn')

const { version } = JSON.parse(readFileSync('package.json', 'utf8'))
const lines = Object.entries({
  APP_ID: appId,
  APP_VERSION: version,
  // The stores take only a number that is higher than the last one.
  APP_BUILD: Math.floor(Date.now() / 60_000),
  WEB_APP_HOST: webAppHost,
  DEVELOPMENT_WEB_APP_HOST: developmentWebAppHost,
}).map(([name, value]) => `${name} = ${value}\n`)
// Gradle and Xcode both read lines of this form.
for (const file of ['android/app.properties', 'ios/app.xcconfig']) writeFileSync(file, lines.join(''))

mustRun('npx', 'cap', 'sync')
