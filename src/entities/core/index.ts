export { Entity, deleteAllEntities, register, typeState } from './entity'
export type { Rows } from './rows'
export {
  belongsTo,
  belongsToMany,
  boolean,
  clientKey,
  compare,
  hasMany,
  hasManyThrough,
  money,
  morphMany,
  number,
  text,
  value,
  type Field,
  type Sent,
} from './fields'
