import {
  EventType,
  LessonType,
  License,
  LicenseGroup,
  MeetingPlace,
  Office,
  PriceCategoryLessonTypeStatus,
  ProductCategory,
  StudentEntity,
  TeacherEntity,
  TheoryTopic,
  VehicleEntity,
} from '@/entities'
import { SchoolApi } from '@/services/SchoolApi'
import { useSchoolStore } from './school'

/** The lists of reference data by the key that asks for each. */
const types = {
  t: TeacherEntity,
  s: StudentEntity,
  /** Further students; callers merge them in after the others. */
  ds: StudentEntity,
  pc: ProductCategory,
  pclts: PriceCategoryLessonTypeStatus,
  lt: LessonType,
  et: EventType,
  v: VehicleEntity,
  mp: MeetingPlace,
  tt: TheoryTopic,
  lg: LicenseGroup,
  l: License,
  o: Office,
} as const

interface ReferenceType {
  create(records: object[]): unknown
  insert(records: object[]): unknown
}

export type SchoolDataKey = keyof typeof types

interface Options {
  /** `create` replaces the rows that are there, `insert` adds to them. */
  method?: 'create' | 'insert'
  only?: readonly SchoolDataKey[]
  except?: readonly SchoolDataKey[]
}

export const SchoolDataLoader = {
  async load({ method = 'create', only, except = [] }: Options = {}) {
    const all = Object.keys(types) as SchoolDataKey[]
    const keys = all.filter((key) => (only ? only.includes(key) : !except.includes(key)))
    const answer = await SchoolApi.getSchoolData(keys)
    if (!answer) return false
    for (const key of keys) {
      const type: ReferenceType = types[key]
      type[method](answer.data[key] ?? [])
    }
    useSchoolStore().dataLoaded = true
    return true
  },
}
