import { setTimeout as wait } from 'node:timers/promises'
import type { School } from './school'

/**
 * What a real service may be slow with:
 * - `reads`: what is asked for takes up to a second on its way, each request another time;
 * - `answers`: the answer to a write comes 800 ms after the news of it;
 * - `news`: everybody hears of a change a second after its answer.
 */
export type Slow = 'reads' | 'answers' | 'news'

/** The way of an answer: it tells how things stood when it set out. */
export async function travel({ slow }: School, method: string) {
  if (slow === 'reads' && method === 'GET') await wait(Math.random() * 1000)
  if (slow === 'answers' && method !== 'GET') await wait(800)
}
