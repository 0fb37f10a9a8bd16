/** For the pages of the benches, which measure in the browser itself. */
const frame = () => new Promise<number>(requestAnimationFrame)
export const painted = () => new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)))

/** Milliseconds until what the work has changed is on screen. */
export async function time(work: () => unknown) {
  await painted()
  const start = performance.now()
  await work()
  await painted()
  return performance.now() - start
}

/** How many of 200 frames come late while a list moves by so many pixels in each. */
export async function lateFrames(list: HTMLElement, pixels: number) {
  for (let index = 0; index < 10; index++) await frame()
  let [late, last] = [0, await frame()]
  for (let index = 0; index < 200; index++) {
    list.scrollTop += pixels
    const now = await frame()
    // A screen shows sixty frames a second.
    if (now - last > 25) late++
    last = now
  }
  return late
}
