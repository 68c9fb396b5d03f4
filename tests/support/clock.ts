import { vi } from 'vitest'
import { withAppInBackground } from '@/platform/appState'

/** Moves the faked clock on, and lets everything run that was waiting for it. */
export const pass = (ms = 0) => vi.advanceTimersByTimeAsync(ms)

/** On the real clock: lets the promises run that are due now. */
export const settled = () => new Promise((done) => setTimeout(done))

/** On a faked date: the app comes to the front at this time. */
export function openAt(time: Date) {
  vi.setSystemTime(time)
  return withAppInBackground(async () => {})
}
