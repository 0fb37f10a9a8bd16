/*
 * Builds the templates that lessons are rated by, from nested topic lists for car and motorcycle.
 * template() walks such a tree and flattens it into two lists, categories that point to their
 * parent and items that point to their category. Ids come from the position in these lists, so the
 * order of the texts matters: ratings refer to items by id, and a line inserted in the middle
 * shifts every id after it.
 */
import type {
  InsightsCategoryRecord,
  InsightsItemRecord,
  InsightsTemplateRecord,
} from '../src/services/InsightsApi'
import { records } from './answers'
import { day } from './dates'

/** What is practised, by its name; one that is rated in several forms lists them. */
type Item = string | [name: string, ...forms: string[]]
/**
 * A node of the tree: it may hold items, further topics or both. An omitted description becomes
 * empty text in the record.
 */
interface Topic {
  icon: string
  name: string
  description?: string
  items?: Item[]
  topics?: Topic[]
}

/**
 * Nesting here becomes parentId: Abbiegen lies under Kreuzungen, which lies under Innerorts.
 */
const car: Topic[] = [
  {
    icon: '01.svg',
    name: 'Fahrzeug bedienen',
    items: [
      'Sitz und Spiegel einstellen',
      ['Anfahren', 'in der Ebene', 'am Berg'],
      ['Schalten', 'hochschalten', 'herunterschalten'],
      'Lenkradhaltung',
    ],
  },
  {
    icon: '02.svg',
    name: 'Innerorts',
    description: 'Kreuzungen, Kreisverkehr und schwächere Verkehrsteilnehmer',
    topics: [
      {
        icon: '02_01.svg',
        name: 'Kreuzungen',
        topics: [
          {
            icon: '02_01_1.svg',
            name: 'Abbiegen',
            items: [['Links abbiegen', 'ohne Gegenverkehr', 'mit Gegenverkehr'], 'Rechts abbiegen'],
          },
          {
            icon: '02_01_2.svg',
            name: 'Vorfahrt',
            items: ['Rechts vor links', 'Vorfahrtstraße', 'Ampel'],
          },
        ],
      },
      { icon: '02_02.svg', name: 'Kreisverkehr', items: ['Einfahren', 'Ausfahren und blinken'] },
      {
        icon: '02_03.svg',
        name: 'Fußgänger und Radfahrer',
        items: ['Zebrastreifen', 'Schulterblick', 'Seitenabstand'],
      },
    ],
  },
  {
    icon: '03.svg',
    name: 'Grundfahraufgaben',
    items: [
      ['Einparken', 'längs', 'quer vorwärts', 'quer rückwärts'],
      'Umkehren',
      'Gefahrbremsung',
      'Rückwärts um die Ecke',
    ],
  },
  {
    icon: '04.svg',
    name: 'Landstraße',
    items: ['Geschwindigkeit anpassen', 'Kurven', 'Überholen', 'Ortseinfahrt'],
  },
  {
    icon: '05.svg',
    name: 'Autobahn',
    items: ['Einfädeln', 'Spurwechsel', 'Abstand halten', 'Ausfahren'],
  },
  { icon: '06.svg', name: 'Dunkelheit', items: ['Licht bedienen', 'Sichtweite einschätzen'] },
  // Its picture is none that the program has.
  { icon: '08_99.svg', name: 'Umweltbewusst fahren', items: ['Vorausschauend rollen lassen'] },
]

const motorcycle: Topic[] = [
  {
    icon: '03.svg',
    name: 'Grundfahraufgaben',
    items: ['Slalom', ['Ausweichen', 'mit Abbremsen', 'ohne Abbremsen'], 'Gefahrbremsung'],
  },
  { icon: '04.svg', name: 'Landstraße', items: ['Blickführung in Kurven', 'Schräglage', 'Überholen'] },
]

/**
 * Flattens one tree. The template's id is the base of its category and item ids, so two templates
 * must not share it.
 */
function template(
  id: number,
  licenses: InsightsTemplateRecord['licenses'],
  name: string,
  description: string,
  topics: Topic[],
): InsightsTemplateRecord {
  const categories: InsightsCategoryRecord[] = []
  const items: InsightsItemRecord[] = []
  const created = `${day(-200)} 09:00:00`

  // Adds a topic, then its items, then its subtopics, so a parent always stands before its
  // children in categories.
  function place(
    { icon, name, description = '', items: own = [], topics = [] }: Topic,
    parentId: number | null,
  ) {
    // Taken before the push, while length is still the index. In template 1, Innerorts gets 1002,
    // Kreuzungen 1003 and Abbiegen 1004. Items count on their own, so an item and a category can
    // have the same id. Ids of two templates stay apart up to 1000 entries each.
    const categoryId = 1000 * id + categories.length + 1
    const look = { color: '', icon }
    categories.push({ id: categoryId, parentId, name, description, order: categories.length, ...look })
    for (const item of own) {
      // Wrapping and flattening treats both spellings alike: a plain string gives a name without
      // forms, a tuple gives its name and the rest as forms.
      const [name, ...forms] = [item].flat() as [string, ...string[]]
      // Each form becomes an item of its own under the same name, so Anfahren gives two. Without
      // forms, the single null still makes one item, with no description.
      for (const form of forms.length ? forms : [null])
        items.push({
          id: 1000 * id + items.length + 1,
          categoryId,
          name,
          description: form,
          order: items.length,
          ...look,
        })
    }
    for (const topic of topics) place(topic, categoryId)
  }
  for (const topic of topics) place(topic, null)
  return { id, name, description, created, updated: created, isDeleted: false, licenses, categories, items }
}

/** What lessons are evaluated by. */
export const templates = records(() => [
  template(
    1,
    [
      { id: 1, name: 'B' },
      { id: 2, name: 'B197' },
    ],
    'Pkw',
    'Von der ersten Fahrstunde bis zur Prüfungsreife',
    car,
  ),
  template(2, [{ id: 4, name: 'A' }], 'Motorrad', 'Grundfahraufgaben und Überlandfahrt', motorcycle),
])
