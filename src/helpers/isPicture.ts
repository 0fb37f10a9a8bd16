/** Whether a file holds what its name promises: browsers offer any file. */
export async function isPicture(file: File): Promise<boolean> {
  try {
    ;(await createImageBitmap(file)).close()
    return true
  } catch {
    return false
  }
}
