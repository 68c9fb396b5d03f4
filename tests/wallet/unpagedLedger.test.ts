/*
 * Checks that `useUnpagedLedger` takes its first response for the whole list, whatever its length.
 */
import { expect, test } from 'vitest'
import { useUnpagedLedger } from '@/components/ledger/useLedger'
import { advanceTime } from '../support/clock'
import { holdRequests } from '../support/heldRequests'
import { runInPage } from '../support/runInPage'

holdRequests()

test('a list that the server sends in one response is complete, even if it is longer than a page', async () => {
  const rows = Array(25).fill({})
  const list = await runInPage(() => useUnpagedLedger({ load: async () => rows, getRows: (response) => response }))
  await advanceTime()
  // `load` would return the same rows again, so a second request would make 50 of the 25.
  await list.loadMore()
  expect(list.rows.value).toHaveLength(rows.length)
  expect(list.isComplete.value).toBe(true)
})
