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

/** What an input shows of its field: name, label and errors. */
export type FieldProps<Names = keyof RegistrationForm> = (name: Names) => {
  name: string
  label: string
  errorMessages: string[]
}
