/** A checkpoint follows the recovery from an error of a replay's player. */

import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { createCheckpoint } from '@/features/live/diagnostics/checkpoint'
import type { Journal } from '@/features/live/diagnostics/journal'

/** A recovery that isn't confirmed by then takes too long. */
const RECOVERY_TIMEOUT_MS = 8000

beforeEach(() => {
  vi.useFakeTimers()
})
afterEach(() => vi.useRealTimers())

test('a recovery that takes too long causes one probe of the URL, and not one every second', () => {
  const journal = { write: vi.fn(), probe: vi.fn() } as unknown as Journal
  const targetMs = 50_000
  const isSameSource = true
  const checkpoint = createCheckpoint(journal, targetMs, isSameSource)
  vi.advanceTimersByTime(RECOVERY_TIMEOUT_MS)
  checkpoint.checkTimeout()
  checkpoint.checkTimeout()
  expect(journal.probe).toHaveBeenCalledTimes(1)
})
