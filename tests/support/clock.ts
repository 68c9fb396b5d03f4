import { vi } from 'vitest'

/** Moves the faked clock on, and lets everything run that was waiting for it. */
export const pass = (ms = 0) => vi.advanceTimersByTimeAsync(ms)
