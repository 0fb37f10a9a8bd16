/** The inputs of somebody else's record: `useForm({ inputs: personFields, … })`. The browser offers nothing of one's own. */
export const personFields = {
  firstName: { label: 'form.first_name', autocomplete: 'off' },
  lastName: { label: 'form.last_name', autocomplete: 'off' },
  birthDate: { label: 'form.birthday' },
  email: { label: 'form.email', inputmode: 'email', autocomplete: 'off' },
  password: { label: 'form.password', autocomplete: 'new-password' },
  phone: { label: 'form.phone_mobile', type: 'tel', autocomplete: 'off' },
  street: { label: 'form.street', autocomplete: 'off' },
  houseNr: { label: 'form.house', autocomplete: 'off' },
  postcode: { label: 'form.plz', inputmode: 'numeric', autocomplete: 'off' },
  city: { label: 'form.city', autocomplete: 'off' },
  officeId: { label: 'form.office' },
} as const
