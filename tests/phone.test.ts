import { readdirSync, readFileSync } from 'node:fs'
import { DOMParser } from '@xmldom/xmldom'
import { expect, test } from 'vitest'
import { dependencies } from '../package.json'

const read = (file: string) => readFileSync(file, 'utf8')

const files = ['android', 'ios'].flatMap((folder) =>
  readdirSync(folder, { recursive: true, encoding: 'utf8' })
    .filter((file) => /\.(xml|plist|storyboard|entitlements|xcprivacy)$/.test(file))
    .map((file) => `${folder}/${file}`),
)

test.each(files)('%s can be read', (file) => {
  const onError = (_: string, message: string) => {
    throw new Error(message)
  }
  new DOMParser({ onError }).parseFromString(read(file), 'text/xml')
})

test('the phone projects have what the pages of their plugins ask for', () => {
  const pages = Object.keys(dependencies)
    .filter((name) => name.startsWith('@cap'))
    .map((name) => read(`node_modules/${name}/README.md`))
    .join('\n')
  const asked = [
    ...Array.from(pages.matchAll(/uses-permission android:name="([\w.]+)"/g), ([, name]) => name!),
    ...Array.from(
      pages.matchAll(/Privacy - (\w+) Usage Description/g),
      ([, use]) => `NS${use}UsageDescription`,
    ),
    ...(pages.match(/NSPrivacyAccessedAPICategory\w+/g) ?? []),
  ]
  expect(asked).toContain('NSCameraUsageDescription')
  const projects = files.map(read).join('\n')
  expect(asked.filter((name) => !projects.includes(name))).toEqual([])
})
