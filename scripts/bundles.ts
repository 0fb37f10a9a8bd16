// What is always needed together comes in one file: a phone waits longer for a hundred small ones than for what is in them.
import { resolve } from 'node:path'
import type { Plugin } from 'vite'

/** From the first to the last that a visit needs: the sign-in page, then what stands around every page. */
const steps = {
  start: ['src/main.ts', 'src/areas/accounts/Login.vue'],
  frame: [
    'src/frame/layouts/Main.vue',
    'src/stores/SchoolDataLoader.ts',
    'src/frame/SessionDialogs.vue',
    'src/frame/snackbars/SnackbarToast.vue',
  ],
}

export function bundles(): Plugin {
  const stepOf = new Map<string, string>()
  return {
    name: 'bundles',
    apply: 'build',
    config: () => ({
      build: {
        rolldownOptions: {
          output: {
            codeSplitting: {
              groups: [
                ...Object.keys(steps).map((name, index) => ({
                  name,
                  test: (id: string) => stepOf.get(id) === name,
                  priority: 9 - index,
                })),
                { name: 'shared', minShareCount: 12 },
              ],
            },
          },
        },
      },
    }),
    buildEnd() {
      const visit = (id: string, step: string) => {
        if (stepOf.has(id)) return
        stepOf.set(id, step)
        for (const next of this.getModuleInfo(id)?.importedIds ?? []) visit(next, step)
      }
      for (const [step, files] of Object.entries(steps)) for (const file of files) visit(resolve(file), step)
    },
  }
}
