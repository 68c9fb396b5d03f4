import { vi } from 'vitest'
import { withAppInBackground } from '@/platform/appState'

/**
 * Moves the fake time forward, and runs the timers and promises that are due by then. Requires `vi.useFakeTimers()`.
 */
export const advanceTime = (ms = 0) => vi.advanceTimersByTimeAsync(ms)

/**
 * Lets the promises that are already resolved run their callbacks. Use this in tests with real timers, where
 * `advanceTime` doesn't work.
 */
export const waitForPromises = () => new Promise((resolve) => setTimeout(resolve))

/** Simulates that the user opens another app, and returns to this one immediately. */
export const leaveAppAndReturn = () => withAppInBackground(async () => {})

/** Sets the fake date while the app is in the background, and then returns to the app. */
export function reopenAppAt(time: Date) {
  vi.setSystemTime(time)
  return leaveAppAndReturn()
}
