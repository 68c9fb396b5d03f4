/** The page that lists the user's rewards, in money or in beans. */

import { describe, expect, test } from 'vitest'
import { REWARD_STATE, REWARD_TYPE } from '@/apis/records/wallet'
import { getCurrentPath } from '@/navigation'
import { useIncome } from '@/pages/profile/incomeDetails/useIncome'
import { advanceTime } from '../support/clock'
import { holdRequests } from '../support/heldRequests'
import { runInPage } from '../support/runInPage'

const { respond, respondWithEnvelope, loseResponse } = holdRequests()

const INCOME_PAGE = 'pages/profile/incomeDetails/IncomeDetails'
const HOME_TAB = 'pages/index/Index'
/**
 * The path has no `rewardType`, so each test starts with the default request for beans.
 */
const openIncomePage = () => runInPage(useIncome, { path: INCOME_PAGE })
const PAGE_SIZE = 20
/**
 * `fill` puts the same empty object into each place, which is enough for tests that only count
 * rows.
 */
const FULL_PAGE = { rewardList: Array(PAGE_SIZE).fill({}) }

/**
 * Waits until the page would have left for the home tab. It does this 1.5 seconds after a rejection, so that the user
 * can read the message.
 */
const waitUntilRedirectIsDue = () => advanceTime(2000)

describe('the income page', () => {
  test('the income page asks for beans, unless its address says otherwise', async () => {
    await openIncomePage()
    // Fields arrive at the server as strings, hence the conversion of the number.
    expect(await respond('incomeDetails')).toMatchObject({ rewardType: String(REWARD_TYPE.BEANS) })
  })

  test('the income page stays open after a network error', async () => {
    await openIncomePage()
    await loseResponse('incomeDetails')
    // Without this wait, the test would also pass if a redirect were already scheduled.
    await waitUntilRedirectIsDue()
    expect(getCurrentPath()).toBe(INCOME_PAGE)
  })

  test('the home tab opens after the server has rejected the request', async () => {
    await openIncomePage()
    // Unlike a lost response, this is an answer from the server: a code other than success, with a
    // message for the user.
    await respondWithEnvelope('incomeDetails', { code: 1, msg: '暂无权限' })
    await waitUntilRedirectIsDue()
    expect(getCurrentPath()).toBe(HOME_TAB)
  })

  test('a reload requests all pages of the list that were loaded before', async () => {
    const { list } = await openIncomePage()
    await respond('incomeDetails', FULL_PAGE)
    void list.loadMore()
    await respond('incomeDetails', FULL_PAGE)

    // The promise is not awaited here, because the reload needs the two responses below to finish.
    void list.reload()
    const firstRequest = await respond('incomeDetails', FULL_PAGE)
    const secondRequest = await respond('incomeDetails', FULL_PAGE)
    expect(firstRequest).toMatchObject({ pageNumber: '1', pageSize: String(PAGE_SIZE) })
    expect(secondRequest).toMatchObject({ pageNumber: '2', pageSize: String(PAGE_SIZE) })
    // The new rows replace the old ones: 2 * 20 = 40, not 80.
    expect(list.rows.value).toHaveLength(2 * PAGE_SIZE)
  })

  test('the income page shows the type of rewards that the server has sent, even if it has requested the other one', async () => {
    const { isMoney } = await openIncomePage()
    // The request asked for beans, as the address names no type. The response decides what the
    // page shows.
    await respond('incomeDetails', { rewardType: REWARD_TYPE.MONEY })
    expect(isMoney.value).toBe(true)
  })

  test('the app sends the selected state of rewards, or none for all rewards', async () => {
    const { state } = await openIncomePage()
    const requestForAll = await respond('incomeDetails', { rewardType: REWARD_TYPE.MONEY })
    // The field must be absent, not merely empty.
    expect(requestForAll).not.toHaveProperty('type')

    // Assigning the state sends the next request without a call to `reload`.
    state.value = REWARD_STATE.NOT_WITHDRAWN
    const requestForState = await respond('incomeDetails', { rewardType: REWARD_TYPE.MONEY })
    expect(requestForState).toMatchObject({ type: REWARD_STATE.NOT_WITHDRAWN })
  })
})
