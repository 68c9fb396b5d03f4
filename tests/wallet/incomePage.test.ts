import { expect, test } from 'vitest'
import { REWARD_STATE, REWARD_TYPE } from '@/apis/records/wallet'
import { getCurrentRoute } from '@/navigation'
import { useIncome } from '@/pages/profile/incomeDetails/useIncome'
import { advanceTime } from '../support/clock'
import { holdRequests } from '../support/heldRequests'
import { runInPage } from '../support/runInPage'

const { respond, respondWithEnvelope, loseResponse } = holdRequests()

const INCOME_PAGE = 'pages/profile/incomeDetails/IncomeDetails'
const openIncomePage = () => runInPage(useIncome, { path: INCOME_PAGE })
const PAGE_SIZE = 20
const FULL_PAGE = { rewardList: Array(PAGE_SIZE).fill({}) }
/** After a rejection, the user can read the message before the page closes. */
const waitForRedirect = () => advanceTime(2000)

test('stays open after a network error', async () => {
  await openIncomePage()
  expect(await loseResponse('incomeDetails')).toMatchObject({ rewardType: String(REWARD_TYPE.BEANS) })
  await waitForRedirect()
  expect(getCurrentRoute()).toBe(INCOME_PAGE)
})

test('opens the home tab after the server has rejected the request', async () => {
  await openIncomePage()
  await respondWithEnvelope('incomeDetails', { code: 1, msg: '暂无权限' })
  await waitForRedirect()
  expect(getCurrentRoute()).toBe('pages/index/Index')
})

test('loads as many rows again as it has shown', async () => {
  const { list } = await openIncomePage()
  await respond('incomeDetails', FULL_PAGE)
  void list.loadMore()
  await respond('incomeDetails', FULL_PAGE)

  void list.reload()
  expect(await respond('incomeDetails', FULL_PAGE)).toMatchObject({ pageNumber: '1', pageSize: String(PAGE_SIZE) })
  expect(await respond('incomeDetails', FULL_PAGE)).toMatchObject({ pageNumber: '2', pageSize: String(PAGE_SIZE) })
  expect(list.rows.value).toHaveLength(2 * PAGE_SIZE)
})

test('shows the type of rewards that the server has sent', async () => {
  const { isMoney } = await openIncomePage()
  await respond('incomeDetails', { rewardType: REWARD_TYPE.MONEY })
  expect(isMoney.value).toBe(true)
})

test('sends the filter, except for all rewards', async () => {
  const { state } = await openIncomePage()
  expect(await respond('incomeDetails', { rewardType: REWARD_TYPE.MONEY })).not.toHaveProperty('type')
  state.value = REWARD_STATE.WITHDRAWABLE
  expect(await respond('incomeDetails', { rewardType: REWARD_TYPE.MONEY })).toMatchObject({
    type: REWARD_STATE.WITHDRAWABLE,
  })
})
