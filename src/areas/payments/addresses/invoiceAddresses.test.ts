import { expect, it, test } from 'vitest'
import { InvoiceAddress, StudentEntity } from '@/entities'
import { matches, subtitleOf } from './invoiceAddresses'

const place = { street: 'Kieler Straße', houseNr: '39', postcode: '20095', city: 'Hamburg' }
const address = (fields: object = {}) =>
  new InvoiceAddress({
    id: 1,
    name: 'Meier (Bau) GmbH',
    clientFirstName: 'Anna',
    clientLastName: 'Brandt',
    country: 'Deutschland',
    ...place,
    ...fields,
  })

test.each([
  ['', true],
  ['meier', true],
  ['MEIER  ', true],
  ['anna  meier', true],
  ['anna brandt', true],
  ['39, 20095 hamburg, deu', true],
  ['anna hamburg', false],
  ['(bau)', true],
  ['.*', false],
])('%j is found: %s', (sought, isFound) => expect(matches(address(), sought)).toBe(isFound))

it('names the contact person of a company, and the country where there is one', () => {
  const own = new StudentEntity({ id: 5, firstName: 'Mia', lastName: 'Wolf', ...place, houseNr: null })
  expect(subtitleOf(address())).toBe('Anna Brandt, Kieler Straße 39, 20095 Hamburg, Deutschland')
  expect(subtitleOf(own.invoiceAddress)).toBe('Kieler Straße, 20095 Hamburg')
})
