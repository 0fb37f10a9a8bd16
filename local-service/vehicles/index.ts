import type { Answers } from '../answers'
import { availability } from './availability'
import { cards } from './cards'
import { spending } from './expenses'
import { fleet } from './fleet'
import { held } from './held'
import { reserving } from './reserving'
import { usage } from './usage'
import { workshop } from './workshop'

/** The school's vehicles, and what they cost. */
export const vehicleAnswers: Answers[] = [
  availability,
  cards,
  fleet,
  held,
  reserving,
  spending,
  usage,
  workshop,
]
