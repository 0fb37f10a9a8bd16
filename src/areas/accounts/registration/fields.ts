import type { Inputs } from '@/composables/useForm'

/** The fields of the registration by step; each step is sent with those before it. */
export const registrationSteps = {
  school: { schoolResourceId: '', licenseId: null as number | null },
  personalInfo: {
    gender: null as 'M' | 'W' | 'D' | null,
    placeOfBirth: '',
    birthDate: '',
    /** Left out until something was typed. */
    phone: undefined as string | undefined,
    landline: undefined as string | undefined,
    street: '',
    houseNr: '',
    postcode: '',
    city: '',
  },
  profile: { firstName: '', lastName: '', email: '', password: '', passwordConfirmation: '' },
}

export type RegistrationStep = keyof typeof registrationSteps

export const registrationValues = {
  ...registrationSteps.school,
  ...registrationSteps.personalInfo,
  ...registrationSteps.profile,
}
export type RegistrationForm = typeof registrationValues
export type AccountForm = (typeof registrationSteps)['profile']

/** The browser offers what it knows of its user. */
export const ownInputs: Inputs<RegistrationForm> = {
  schoolResourceId: { label: 'form.school_id' },
  licenseId: { label: 'form.choose_a_licence' },
  gender: { label: 'label.gender' },
  placeOfBirth: { label: 'form.place_of_birth' },
  birthDate: { label: 'form.birthday' },
  phone: { label: 'form.phone_mobile', type: 'tel', autocomplete: 'tel' },
  landline: { label: 'form.phone_landline', type: 'tel' },
  street: { label: 'form.street', autocomplete: 'address-line1' },
  houseNr: { label: 'form.house' },
  postcode: { label: 'form.plz', inputmode: 'numeric' },
  city: { label: 'form.city' },
  firstName: { label: 'form.first_name', autocomplete: 'given-name' },
  lastName: { label: 'form.last_name', autocomplete: 'family-name' },
}

/** What an input shows of its field: name, label and errors. */
export type FieldProps<Names = keyof RegistrationForm> = (name: Names) => {
  name: string
  label: string
  errorMessages: string[]
}
