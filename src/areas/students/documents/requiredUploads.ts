/** What every student hands in, by the key that the service knows it by. */
export const documentsTypes = {
  BIOMETRIC_PASSPORT_PICTURE: 'label.biometric_passport',
  FIRST_AID: 'label.first_aid',
  EYE_TEST_CERTIFICATE: 'label.eyes_test',
} as const

export type RequiredUpload = keyof typeof documentsTypes

export const requiredUploads = Object.keys(documentsTypes) as RequiredUpload[]
