import { register } from './core'
import * as types from './all'

export * from './all'
export type { Sent } from './core'

/** Relations and nested records find each type by its name, also when no screen has used it yet. */
for (const type of Object.values(types)) register(type)
