/*
 * Checks the names, the list and the withdrawals of the income pages against requests that stay
 * open until a test answers them. A test starts an action without awaiting it, answers its
 * requests by name, and moves the time forward before it looks at the route. An application first
 * asks `myReward` whether a withdrawal is locked, then sends `applyWithdrawal`, and asks
 * `myReward` again if that answer is lost.
 */
import { expect, test } from 'vitest'
import { useUnpagedLedger } from '@/components/ledger/useLedger'
import { getIncomeName, getTypeName } from '@/features/wallet/entryTypes'
import { parseRewardEntry } from '@/features/wallet/rewardEntry'
import { getWithdrawalObstacle, useWithdrawalSubmission, useOpenWithdrawalPage } from '@/features/wallet/withdrawal'
import { back, getCurrentRoute, push } from '@/navigation'
import { getPaidAmounts } from '@/pages/profile/buyLog/purchases'
import { useIncome } from '@/pages/profile/incomeDetails/useIncome'
import { feedback } from '@/platform/feedback'
import { advanceTime } from '../support/clock'
import { holdRequests } from '../support/heldRequests'
import { runInPage } from '../support/runInPage'

const { respond, respondWith, loseResponse, getPendingNames } = holdRequests()
const INCOME = 'pages/profile/incomeDetails/IncomeDetails'

// The amounts must be compared as numbers: as strings, '9' would exceed '10', and '100' would be
// less than '20'. A balance equal to the minimum is enough, and a missing one is too small even
// for 1. The review comes first: a balance of 1 is also below 100, but the user reads about the
// review.
test.each([
  [{ balance: '9', minimum: '10' }, '提现金额不能小于10元'],
  [{ balance: '99.99', minimum: 100 }, '提现金额不能小于100元'],
  [{ balance: undefined, minimum: 1 }, '提现金额不能小于1元'],
  [{ balance: '100.00', minimum: '100' }, ''],
  [{ balance: '100', minimum: '20' }, ''],
  [{ balance: 1, minimum: 100, isUnderReview: true }, '提现审核中'],
])('withdrawing %o meets "%s"', (money, words) => expect(getWithdrawalObstacle(money)).toBe(words))

test('only the income page names an unknown type', () => {
  expect([11, 9, 10].map((type) => getIncomeName({ type, forumName: '树洞' }))).toEqual([
    '单篇支付',
    '树洞感恩',
    '视频号收益',
  ])
  expect([getTypeName('sales', 10), getTypeName('beansSpent', 5), getTypeName('beansSpent', 4)]).toEqual([
    '',
    '',
    '商品抵扣',
  ])
})

test.each([
  ['30', '9.9', { beans: '30', yuan: '¥ 9.9' }],
  ['30', '0', { beans: '30' }],
  ['0', '0', { yuan: '¥ 0' }],
])('%s beans and %s yuan in the purchase log', (integral, price, shown) =>
  expect(getPaidAmounts({ integral, price })).toEqual(shown),
)

test.each([undefined, '{', 'null', '[]', '3'])('%s is no reward entry', (text) =>
  expect(parseRewardEntry(text)).toBeUndefined(),
)

test('the income page leaves for the home tab after a refusal, not for a lost network', async () => {
  const { list } = await runInPage(useIncome, { path: INCOME })
  expect(await loseResponse('incomeDetails')).toMatchObject({ rewardType: '0' })
  await advanceTime(2000)
  expect(getCurrentRoute()).toBe(INCOME)
  // Not awaited, because the reload cannot finish before the next line answers its request.
  void list.reload()
  await respondWith('incomeDetails', { code: 1, msg: '暂无权限' })
  await advanceTime(2000)
  expect(getCurrentRoute()).toBe('pages/index/Index')
})

test('whoever comes back to the income page finds as many rows as before', async () => {
  const { list } = await runInPage(useIncome, { path: INCOME })
  await respond('incomeDetails', { rewardList: Array(20).fill({}) })
  void list.loadMore()
  await respond('incomeDetails', { rewardList: Array(20).fill({}) })
  void list.reload()
  // The reload repeats both pages in this order and replaces the rows. Appending them would give
  // 80 instead of 40.
  for (const pageNumber of ['1', '2'])
    expect(await respond('incomeDetails', { rewardList: Array(20).fill({}) })).toMatchObject({
      pageNumber,
      pageSize: '20',
    })
  expect(list.rows.value).toHaveLength(40)
})

test('the answer sets the mode; the filter 0 is sent, and "all" is not', async () => {
  const { state, isMoney } = await runInPage(useIncome, { path: INCOME })
  expect(await respond('incomeDetails', { rewardType: 1 })).not.toHaveProperty('type')
  expect(isMoney.value).toBe(true)
  // Changing the filter is enough to send a new request.
  state.value = '0'
  expect(await respond('incomeDetails', { rewardType: 1 })).toMatchObject({ type: '0' })
})

test('a refusal with the silent code is told, and an application goes out once', async () => {
  const { apply, enter } = await runInPage(() => ({
    apply: useWithdrawalSubmission(),
    enter: useOpenWithdrawalPage(Boolean),
  }))
  const here = getCurrentRoute()
  void enter({ balance: 100, minimum: 100 })
  await respond('ifCanWithdrawal', false)
  // Both calls run before any answer arrives, so the first must mark itself as running before it
  // waits. Otherwise the second would send its own `myReward`, which would still be pending at the
  // end.
  void apply({ rewardType: 2 })
  void apply({ rewardType: 2 })
  await respond('myReward', { locked: false })
  await respondWith('applyWithdrawal', { code: 201, msg: '请先绑定微信' })
  expect([feedback.toast?.text, getPendingNames(), getCurrentRoute(), apply.isRunning.value]).toEqual([
    '请先绑定微信',
    [],
    here,
    false,
  ])
})

test('an application that is filed while its page is covered shows its result on the return', async () => {
  const apply = await runInPage(() => useWithdrawalSubmission())
  void apply({ rewardType: 2 })
  // The other page covers the form before the application is sent. The result must not open on top
  // of it, but wait until the user returns.
  void push(INCOME)
  await respond('myReward', { locked: false })
  await advanceTime(1000)
  await respond('applyWithdrawal')
  await advanceTime(1000)
  expect(getCurrentRoute()).toBe(INCOME)
  void back()
  await advanceTime(1000)
  expect(getCurrentRoute()).toBe('pages/shoping/withdrawalsResult/WithdrawalsResult')
})

test('a lost application counts as filed, and one with another account never passes for it', async () => {
  const apply = await runInPage(() => useWithdrawalSubmission())
  const here = getCurrentRoute()
  const wrong = { rewardType: 0, name: '陆晓雯', account: 'lu@example.con' }
  void apply(wrong)
  await respond('myReward', { locked: false })
  await loseResponse('applyWithdrawal')
  // With this answer lost as well, the app cannot tell whether the application was filed, and says
  // so.
  await loseResponse('myReward')
  expect(feedback.toast?.text).toBe('网络异常，暂时不知道是否提交成功，请稍后再试')

  // The account differs from that of the lost application, so the lock proves nothing about this
  // one. It is sent, and the refusal is shown.
  void apply({ ...wrong, account: 'lu@example.com' })
  await respond('myReward', { locked: true })
  await respondWith('applyWithdrawal', { code: 1, msg: '您有一笔提现正在审核中' })
  await advanceTime(1000)
  expect([feedback.toast?.text, getCurrentRoute()]).toEqual(['您有一笔提现正在审核中', here])

  // Now the details equal those of the lost application, and the lock shows that it has arrived.
  // The result opens without a second `applyWithdrawal`.
  void apply(wrong)
  await respond('myReward', { locked: true })
  await advanceTime(1000)
  expect([getCurrentRoute(), getPendingNames()]).toEqual(['pages/shoping/withdrawalsResult/WithdrawalsResult', []])
})

test('a list that comes whole is never asked for again, however long it is', async () => {
  const list = await runInPage(() =>
    useUnpagedLedger({ load: async () => Array(25).fill({}), getRows: (rows) => rows }),
  )
  await advanceTime()
  // Another load would append 25 more rows.
  await list.loadMore()
  expect([list.rows.value.length, list.isComplete.value]).toEqual([25, true])
})
