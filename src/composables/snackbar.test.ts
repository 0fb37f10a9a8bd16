import { expect, it } from 'vitest'
import { Snackbar } from '@/entities/Snackbar'
import { snackbar } from './snackbar'

it('shows the last three of many toasts, and plain messages beside them', () => {
  for (const text of ['Offline', 'Offline']) snackbar.warning(text)
  for (const message of ['1', '2', '3', '4', '5'])
    snackbar.show({ type: Snackbar.TOAST, message, timeout: 4000 })
  expect(Snackbar.all().map(({ message }) => message)).toEqual(['Offline', '3', '4', '5'])
})
