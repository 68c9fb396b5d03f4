/** Users withdraw the money that they have earned: they open the withdrawal page, and submit its form. */

import { describe, expect, test } from 'vitest'
import { WITHDRAWAL_METHOD } from '@/apis/records/wallet'
import { getWithdrawalError, useOpenWithdrawalPage, useWithdrawalSubmission } from '@/features/wallet/withdrawal'
import { back, getCurrentPath, push } from '@/navigation'
import { feedback } from '@/platform/feedback'
import { advanceTime } from '../support/clock'
import { holdRequests } from '../support/heldRequests'
import { runInPage } from '../support/runInPage'

const { respond, respondWithEnvelope, loseResponse, getPendingEndpoints } = holdRequests()

const WITHDRAWAL_PAGE = 'pages/profile/withdrawals/Withdrawals'
const RESULT_PAGE = 'pages/shoping/withdrawalsResult/WithdrawalsResult'
const OTHER_PAGE = 'pages/profile/incomeDetails/IncomeDetails'
const TO_WECHAT = { rewardType: WITHDRAWAL_METHOD.WECHAT }
const waitForNavigation = () => advanceTime(1000)

describe('opening the withdrawal page', () => {
  // The server sends some amounts as text. They have to be compared as numbers: "9" is less than "10".
  test.each([
    { balance: '9', minimum: '10', message: '提现金额不能小于10元' },
    { balance: '99.99', minimum: 100, message: '提现金额不能小于100元' },
    { balance: undefined, minimum: 1, message: '提现金额不能小于1元' },
    { balance: '100.00', minimum: '100', message: '' },
    { balance: '100', minimum: '20', message: '' },
  ])(
    'the app shows "$message" for a balance of $balance and a minimum of $minimum',
    ({ balance, minimum, message }) => {
      expect(getWithdrawalError({ balance, minimum })).toBe(message)
    },
  )

  test('the page cannot be opened while another withdrawal is under review', () => {
    expect(getWithdrawalError({ balance: 100, minimum: 100, isUnderReview: true })).toBe('提现审核中')
  })

  test.each([
    { title: 'the page opens if the server allows it', response: true, expectedRoute: WITHDRAWAL_PAGE },
    { title: 'the page does not open if the server does not allow it', response: false, expectedRoute: OTHER_PAGE },
  ])('$title', async ({ response, expectedRoute }) => {
    const isAllowed = (response: unknown) => response === true
    const openWithdrawalPage = await runInPage(() => useOpenWithdrawalPage(isAllowed), { path: OTHER_PAGE })
    void openWithdrawalPage({ balance: 100, minimum: 100 })
    await respond('ifCanWithdrawal', response)
    await waitForNavigation()
    expect(getCurrentPath()).toBe(expectedRoute)
  })
})

/**
 * The app first asks `myReward` whether an earlier withdrawal is under review (`locked`), and then submits this one.
 */
describe('submitting a withdrawal', () => {
  test('a double tap sends the withdrawal once, and the app shows the reason for a rejection', async () => {
    const SILENT_CODE = 201 // For this code, the app usually shows no message.
    const submit = await runInPage(() => useWithdrawalSubmission())
    const route = getCurrentPath()
    void submit(TO_WECHAT)
    void submit(TO_WECHAT)
    await respond('myReward', { locked: false })
    await respondWithEnvelope('applyWithdrawal', { code: SILENT_CODE, msg: '请先绑定微信' })
    expect(feedback.toast?.text).toBe('请先绑定微信')
    expect(getPendingEndpoints()).toEqual([])
    expect(getCurrentPath()).toBe(route)
    expect(submit.isLocked.value).toBe(false)
  })

  test('the app shows the result when the user returns from another page', async () => {
    const submit = await runInPage(() => useWithdrawalSubmission())
    void submit(TO_WECHAT)
    void push(OTHER_PAGE)
    await respond('myReward', { locked: false })
    await waitForNavigation()
    await respond('applyWithdrawal')
    await waitForNavigation()
    expect(getCurrentPath()).toBe(OTHER_PAGE)

    void back()
    await waitForNavigation()
    expect(getCurrentPath()).toBe(RESULT_PAGE)
  })

  test('a withdrawal under review only counts as the lost one if both go to the same account', async () => {
    const TO_FIRST_ACCOUNT = { rewardType: WITHDRAWAL_METHOD.ALIPAY, name: '陆晓雯', account: 'first@example.com' }
    const TO_OTHER_ACCOUNT = { ...TO_FIRST_ACCOUNT, account: 'other@example.com' }
    const submit = await runInPage(() => useWithdrawalSubmission())
    const route = getCurrentPath()

    // The server receives the first withdrawal, but the response is lost. So is the response to the request with which
    // the app checks whether the withdrawal has arrived.
    void submit(TO_FIRST_ACCOUNT)
    await respond('myReward', { locked: false })
    await loseResponse('applyWithdrawal')
    await loseResponse('myReward')
    expect(feedback.toast?.text).toBe('网络异常，暂时不知道是否提交成功，请稍后再试')

    // The withdrawal under review isn't this one, so the app submits it, and shows the rejection.
    void submit(TO_OTHER_ACCOUNT)
    await respond('myReward', { locked: true })
    await respondWithEnvelope('applyWithdrawal', { code: 1, msg: '您有一笔提现正在审核中' })
    await waitForNavigation()
    expect(feedback.toast?.text).toBe('您有一笔提现正在审核中')
    expect(getCurrentPath()).toBe(route)

    // The withdrawal under review is this one, so the app shows the result without submitting it again.
    void submit(TO_FIRST_ACCOUNT)
    await respond('myReward', { locked: true })
    await waitForNavigation()
    expect(getCurrentPath()).toBe(RESULT_PAGE)
    expect(getPendingEndpoints()).toEqual([])
  })
})
