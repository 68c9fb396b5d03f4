/*
 * Tests the two helpers for lists in isolation: one for lists that arrive in a single response,
 * and one that leaves for the home tab after a rejection.
 */
import { expect, test } from 'vitest'
import { shallowRef } from 'vue'
import { RequestError } from '@/apis/http'
import { goHomeWhenRejected } from '@/components/ledger/goHomeWhenRejected'
import { useUnpagedList } from '@/components/ledger/useNumberedList'
import { topPage } from '@/navigation'
import { advanceTime } from '../support/clock'
import { holdRequests } from '../support/heldRequests'
import { runInPage } from '../support/runInPage'

holdRequests()

test('a list that the server sends in one response is complete, even if it is longer than a page', async () => {
  const rows = Array(25).fill({})
  const list = await runInPage(() => useUnpagedList({ load: async () => rows, getRows: (response) => response }))
  // Lets the first load finish, so that `loadMore` meets a list that is already complete.
  await advanceTime()
  await list.loadMore()
  expect(list.rows.value).toHaveLength(rows.length)
  expect(list.isComplete.value).toBe(true)
})

test('the home tab opens if the server rejects the list, unless the user has retried successfully', async () => {
  const LIST_PAGE = 'pages/shareProfit/ShareProfit'
  const error = shallowRef<RequestError>()
  await runInPage(() => goHomeWhenRejected({ error }), { path: LIST_PAGE })

  error.value = new RequestError('没有权限', 'rejected')
  await advanceTime(1000)
  // Clears the error before the redirect is due. After another second the delay has passed, so a
  // timer that was not cancelled would have left the page.
  error.value = undefined
  await advanceTime(1000)
  expect(topPage.value!.path).toBe(LIST_PAGE)

  // This time the error remains.
  error.value = new RequestError('没有权限', 'rejected')
  await advanceTime(2000)
  expect(topPage.value!.path).toBe('pages/index/Index')
})
