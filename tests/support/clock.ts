import { vi } from 'vitest'
import { withAppInBackground } from '@/platform/appState'

/** Advances the fake timers, and runs the timers and promises that are due by then. */
export const advanceTime = (ms = 0) => vi.advanceTimersByTimeAsync(ms)

/** With real timers: waits until all promises that are already resolved have run their callbacks. */
export const waitForPromises = () => new Promise((resolve) => setTimeout(resolve))

/** With a fake date: sets the time while the app is in the background, then returns to the app. */
export function reopenAppAt(time: Date) {
  vi.setSystemTime(time)
  return withAppInBackground(async () => {})
}
