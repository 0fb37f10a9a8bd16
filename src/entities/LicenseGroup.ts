import { Entity, clientKey, text } from './core'

/** "Auto", "Motorrad", "LKW" and the like. */
export class LicenseGroup extends Entity('licensesGroups', { id: clientKey<number>(), name: text() }) {}
