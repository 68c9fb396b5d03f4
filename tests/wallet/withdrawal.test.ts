import { describe, expect, test } from 'vitest'
import { WITHDRAWAL_METHOD } from '@/apis/records/wallet'
import { getWithdrawalObstacle, useOpenWithdrawalPage, useWithdrawalSubmission } from '@/features/wallet/withdrawal'
import { back, getCurrentRoute, push } from '@/navigation'
import { feedback } from '@/platform/feedback'
import { advanceTime } from '../support/clock'
import { holdRequests } from '../support/heldRequests'
import { runInPage } from '../support/runInPage'

const { respond, respondWithEnvelope, loseResponse, getPendingEndpoints } = holdRequests()

const RESULT_PAGE = 'pages/shoping/withdrawalsResult/WithdrawalsResult'
const OTHER_PAGE = 'pages/profile/incomeDetails/IncomeDetails'
const TO_WECHAT = { rewardType: WITHDRAWAL_METHOD.WECHAT }
const waitForNavigation = () => advanceTime(1000)

test.each([
  { balance: '9', minimum: '10', obstacle: '提现金额不能小于10元' },
  { balance: '99.99', minimum: 100, obstacle: '提现金额不能小于100元' },
  { balance: undefined, minimum: 1, obstacle: '提现金额不能小于1元' },
  { balance: '100.00', minimum: '100', obstacle: '' },
  { balance: '100', minimum: '20', obstacle: '' },
  { balance: 1, minimum: 100, isUnderReview: true, obstacle: '提现审核中' },
])('a balance of $balance with a minimum of $minimum has the obstacle "$obstacle"', ({ obstacle, ...balance }) =>
  expect(getWithdrawalObstacle(balance)).toBe(obstacle),
)

test('the withdrawal page does not open if the server does not allow it', async () => {
  const openWithdrawalPage = await runInPage(() => useOpenWithdrawalPage(Boolean))
  const route = getCurrentRoute()
  void openWithdrawalPage({ balance: 100, minimum: 100 })
  await respond('ifCanWithdrawal', false)
  await waitForNavigation()
  expect(getCurrentRoute()).toBe(route)
})

describe('submitting a withdrawal', () => {
  test('sends it once after a double tap, and shows every rejection', async () => {
    const CODE_WITHOUT_MESSAGE = 201 // For this code, the app usually shows no message.
    const submit = await runInPage(() => useWithdrawalSubmission())
    const route = getCurrentRoute()
    void submit(TO_WECHAT)
    void submit(TO_WECHAT)
    await respond('myReward', { locked: false })
    await respondWithEnvelope('applyWithdrawal', { code: CODE_WITHOUT_MESSAGE, msg: '请先绑定微信' })
    expect(feedback.toast?.text).toBe('请先绑定微信')
    expect(getPendingEndpoints()).toEqual([])
    expect(getCurrentRoute()).toBe(route)
    expect(submit.isRunning.value).toBe(false)
  })

  test('shows the result when the user returns from another page', async () => {
    const submit = await runInPage(() => useWithdrawalSubmission())
    void submit(TO_WECHAT)
    void push(OTHER_PAGE)
    await respond('myReward', { locked: false })
    await waitForNavigation()
    await respond('applyWithdrawal')
    await waitForNavigation()
    expect(getCurrentRoute()).toBe(OTHER_PAGE)

    void back()
    await waitForNavigation()
    expect(getCurrentRoute()).toBe(RESULT_PAGE)
  })
})

test('after a lost response, a withdrawal to another account is not taken for the first one', async () => {
  const TO_WRONG_ACCOUNT = { rewardType: WITHDRAWAL_METHOD.ALIPAY, name: '陆晓雯', account: 'lu@example.con' }
  const TO_RIGHT_ACCOUNT = { ...TO_WRONG_ACCOUNT, account: 'lu@example.com' }
  const submit = await runInPage(() => useWithdrawalSubmission())
  const route = getCurrentRoute()
  void submit(TO_WRONG_ACCOUNT)
  await respond('myReward', { locked: false })
  await loseResponse('applyWithdrawal')
  await loseResponse('myReward')
  expect(feedback.toast?.text).toBe('网络异常，暂时不知道是否提交成功，请稍后再试')

  void submit(TO_RIGHT_ACCOUNT)
  await respond('myReward', { locked: true })
  await respondWithEnvelope('applyWithdrawal', { code: 1, msg: '您有一笔提现正在审核中' })
  await waitForNavigation()
  expect(feedback.toast?.text).toBe('您有一笔提现正在审核中')
  expect(getCurrentRoute()).toBe(route)

  void submit(TO_WRONG_ACCOUNT)
  await respond('myReward', { locked: true })
  await waitForNavigation()
  expect(getCurrentRoute(), 'the first one has arrived').toBe(RESULT_PAGE)
  expect(getPendingEndpoints()).toEqual([])
})
