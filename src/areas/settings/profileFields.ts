/** The inputs of a user's own record. */
export const profileFields = {
  firstName: { label: 'form.first_name', autocomplete: 'given-name' },
  lastName: { label: 'form.last_name', autocomplete: 'family-name' },
  birthDate: { label: 'form.birthday' },
  gender: { label: 'label.gender' },
  placeOfBirth: { label: 'form.place_of_birth' },
  email: { label: 'form.email', inputmode: 'email', autocomplete: 'email' },
  emailOptional: { label: 'form.email_opt', inputmode: 'email' },
  phone: { label: 'form.phone_mobile', type: 'tel', autocomplete: 'tel' },
  landline: { label: 'form.phone_landline', type: 'tel' },
  street: { label: 'form.street' },
  houseNr: { label: 'form.house' },
  postcode: { label: 'form.plz', inputmode: 'numeric', autocomplete: 'postal-code' },
  city: { label: 'form.city', autocomplete: 'address-level2' },
} as const

/**
 * Follows the keys of the record above, so a new entry widens this type by itself, and a `Record`
 * over it elsewhere stops compiling until it has the new field too. `as const` keeps labels and
 * input modes as literal types instead of `string`.
 */
export type ProfileField = keyof typeof profileFields
