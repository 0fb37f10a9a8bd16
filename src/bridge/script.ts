const loading = new Map<string, Promise<void>>()

/** Loads a script of an outside service, once. */
export function loadScript(source: string): Promise<void> {
  let script = loading.get(source)
  if (!script) {
    script = new Promise((resolve, reject) => {
      const element = Object.assign(document.createElement('script'), { src: source, async: true })
      element.onload = () => resolve()
      element.onerror = () => {
        loading.delete(source)
        reject(new Error(`${source} could not be loaded`))
      }
      document.head.append(element)
    })
    loading.set(source, script)
  }
  return script
}
