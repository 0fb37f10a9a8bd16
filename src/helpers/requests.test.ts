import { expect, test } from 'vitest'
import { flatMultipart, multipart } from './formData'
import { parseQuery, requestQuery, stringifyQuery } from './query'

test('a request names each element of a list, leaves out null and writes records in brackets', () => {
  const query = requestQuery({ ids: [3, 4], open: false, page: null, filter: { from: '2026-01-02' } })
  expect(decodeURIComponent(query)).toBe('ids[]=3&ids[]=4&open=false&filter[from]=2026-01-02')
})

test('an address stays readable and comes back as it was', () => {
  const query = { filters: 'teacher(5);license(1,2);', search: 'Müller & Söhne #1 100%' }
  expect(stringifyQuery(query)).toContain('filters=teacher(5);license(1,2);')
  expect(parseQuery(`?${stringifyQuery(query)}`)).toEqual(query)
  const participants = Array.from({ length: 400 }, (_, id) => ({ id: `${id}`, isPresent: 'true', room: '1' }))
  const address = stringifyQuery({ participants })
  expect(address).toMatch(/^participants\[0\]\[id\]=0&/)
  expect(parseQuery(address)).toEqual({ participants })
})

test.each([
  ['ids[]=3&ids[]=4', { ids: ['3', '4'] }],
  ['ids=3&ids=4', { ids: ['3', '4'] }],
  ['ids[]=3', { ids: ['3'] }],
  ['5=a&open&search=a+b%20c=d', { 5: 'a', open: '', search: 'a b c=d' }],
  ['search=100%&page=2', { search: '100%', page: '2' }],
  ['a=1&a[b]=2', { a: '1' }],
  ['__proto__[admin]=1&a[toString]=1&page=2', { page: '2' }],
  [`a${'[b]'.repeat(50_000)}=1`, { a: { b: { b: { b: { b: { b: '1' } } } } } }],
])('the address ?%.40s is read', (address, query) => {
  expect(parseQuery(address)).toEqual(query)
})

test('a form holds what is filled in, nested values by their place', () => {
  const picture = new File(['x'], 'me.png')
  const record = { name: 'Ada', landline: '', active: true, hidden: false, rooms: [{ id: 4 }, { id: 5 }] }
  expect([...multipart({ ...record, picture, note: null }, 'PUT')]).toEqual([
    ['name', 'Ada'],
    ['active', '1'],
    ['rooms[0][id]', '4'],
    ['rooms[1][id]', '5'],
    ['picture', picture],
    ['_method', 'PUT'],
  ])
})

test('staff and vehicles have lists without places, and yes in words', () => {
  const record = { name: 'Ada', lessonDuration: 45, active: true, isHidden: false, ids: [4, 5], none: [] }
  expect([...flatMultipart(record, 'PUT')]).toEqual([
    ['name', 'Ada'],
    ['lessonDuration', '45'],
    ['active', 'true'],
    ['ids[]', '4'],
    ['ids[]', '5'],
    ['_method', 'PUT'],
  ])
})
