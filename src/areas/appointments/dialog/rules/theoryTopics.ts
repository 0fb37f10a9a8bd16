import { License } from '@/entities/License'
import { TheoryTopic } from '@/entities/TheoryTopic'
import { groupBy, sortByDottedNumber } from '@/helpers/lists'
import { t } from '@/locales/I18n'

interface TopicsGroup {
  header: string
  topics: TheoryTopic[]
}

const licensesOf = ({ licensesIds }: TheoryTopic) => licensesIds.toSorted((one, other) => one - other).join()

/** The place of the highest licence that has none yet, else the end. */
const getGroupIndex = (groups: readonly TopicsGroup[], licenses: readonly License[]): number =>
  licenses.findLast(({ order }) => !(order in groups))?.order ?? groups.length

/** Topics for the same licences stand together, in the order of the licences. */
export function getSpecialTopicsGroups(topics: readonly TheoryTopic[]): TopicsGroup[] {
  const theoryLicenses = License.query().where('forTheory', true).orderBy('order').get()
  const groups: TopicsGroup[] = []
  for (const ofGroup of groupBy(topics, licensesOf).values()) {
    const licenses = theoryLicenses.filter(({ id }) => ofGroup[0]!.licensesIds.includes(id))
    const header = `${t('label.special')} - ${licenses.map(({ name }) => name).join(', ')}`
    groups[getGroupIndex(groups, licenses)] = { header, topics: ofGroup }
  }
  // Leaves out the places that no group took.
  return Object.values(groups)
}

const topicsOf = (isFitting: (topic: TheoryTopic) => boolean) =>
  sortByDottedNumber(TheoryTopic.all().filter(isFitting), 'orderIndex')

/** All topics under their headers: those for everybody, then those of single licences. */
export const theoryTopicGroups = (): TopicsGroup[] => [
  { header: t('label.normal'), topics: topicsOf(({ type }) => type === 'basic') },
  ...getSpecialTopicsGroups(topicsOf(({ type }) => type !== 'basic')),
]
