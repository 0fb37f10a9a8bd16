import { t } from '@/locales/I18n'

export interface FilterUser {
  id: number
  fullName: string
  active: boolean
  deletedAt: string | null
  /** Stands below the name. */
  note?: string
}

/** A caption with a line below it. */
export interface UsersHeader {
  type: 'subheader'
  title: string
}

/** In place, by the codes of the characters: an alphabet's own order takes a hundred times as long, for 15,000 names. */
export function sortItemsByFullName<User extends Pick<FilterUser, 'fullName'>>(users: User[] = []): User[] {
  return users.sort((one, other) =>
    one.fullName < other.fullName ? -1 : Number(one.fullName > other.fullName),
  )
}

/** Who is there, who is inactive and who was deleted, each group under its caption. Where all are there, none is needed. */
export function getUsersFiltersOptionsWithHeaders<User extends FilterUser>(
  users: readonly User[],
): (UsersHeader | User)[] {
  const groups = {
    active: users.filter(({ active, deletedAt }) => active && !deletedAt),
    inactive: users.filter(({ active, deletedAt }) => !active && !deletedAt),
    deleted: users.filter(({ deletedAt }) => deletedAt),
  }
  if (groups.active.length === users.length) return sortItemsByFullName(groups.active)
  return Object.entries(groups).flatMap(([name, group]) =>
    group.length
      ? [{ type: 'subheader' as const, title: t(`label.${name}`) }, ...sortItemsByFullName(group)]
      : [],
  )
}
