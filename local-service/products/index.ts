import type { Answers } from '../answers'
import { happyHourAnswers } from './happy-hours'
import { materials } from './learning-materials'
import { learningPlatform } from './learning-platform'
import { licensePrices } from './license-prices'
import { priceListAnswers } from './price-lists'
import { pricing } from './prices'
import { printMedia } from './print-media'

/** What the school sells, and what it buys for its students. */
export const products: Answers[] = [
  happyHourAnswers,
  learningPlatform,
  licensePrices,
  materials,
  priceListAnswers,
  pricing,
  printMedia,
]
