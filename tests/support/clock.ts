import { vi } from 'vitest'
import { withAppInBackground } from '@/platform/appState'

/** With fake timers: moves the time forward, and runs the timers and promises that are due by then. */
export const advanceTime = (ms = 0) => vi.advanceTimersByTimeAsync(ms)

/**
 * With real timers, where `advanceTime` doesn't work: lets the promises that are already resolved run their callbacks.
 */
export const waitForPromises = () => new Promise((resolve) => setTimeout(resolve))

/** The user opens another app, and returns to this one at once. */
export const leaveAppAndReturn = () => withAppInBackground(async () => {})

/** With a fake date: sets the time while the app is in the background, then returns to the app. */
export function reopenAppAt(time: Date) {
  vi.setSystemTime(time)
  return leaveAppAndReturn()
}
