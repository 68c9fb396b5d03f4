import { beforeEach, expect, test, vi } from 'vitest'
import { useRecovery } from '@/pages/profile/recharge/useRecovery'
import { useTopUp } from '@/pages/profile/recharge/useTopUp'
import {
  finishApplePurchase,
  payWithApple,
  getUnfinishedApplePurchases,
  type AppleTransaction,
} from '@/platform/applePay'
import { feedback } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { startSession } from '@/store/session'
import { advanceTime } from '../support/clock'
import { holdRequests } from '../support/heldRequests'
import { runInPage } from '../support/runInPage'

vi.mock('@/platform/applePay', () => ({
  loadAppleProducts: async () => {},
  payWithApple: vi.fn(),
  getUnfinishedApplePurchases: vi.fn(),
  finishApplePurchase: vi.fn(),
}))

const { respond, respondWith, loseResponse, getPendingNames } = holdRequests()
const PRODUCT = 'com.velmora.velmoraapp6'
const paid = (id: string): AppleTransaction => ({
  transactionIdentifier: id,
  transactionReceipt: `receipt of ${id}`,
  transactionDate: 'today',
  payment: { productid: PRODUCT, quantity: 1 },
})
const leave = (userId: number, ...ids: string[]) => storage.set(`iosRecoverPayInfo${userId}`, ids.map(paid))
const pending = (userId = 1) =>
  storage.get<AppleTransaction[]>(`iosRecoverPayInfo${userId}`)?.map((one) => one.transactionIdentifier)
const finished = () => vi.mocked(finishApplePurchase).mock.calls.map(([one]) => one.transactionIdentifier)
const dialogs = () => feedback.dialogs.map(({ text }) => text)

async function open(userId = 1) {
  const made = await runInPage(() => ({ buy: useTopUp(() => {}), ...useRecovery(() => {}) }))
  startSession({ token: `of ${userId}`, userinfo: { userId, telephone: '1' } })
  await advanceTime(200)
  return made
}

/** The call and the question after it. */
async function loseTwice() {
  const [first, second] = [await loseResponse('finance'), await loseResponse('finance')]
  expect(second.transactionId).toBe(first.transactionId)
  return first.transactionId
}
async function confirm() {
  await advanceTime()
  feedback.dialogs.pop()!.close({ confirmed: true, value: '' })
  await advanceTime()
}

beforeEach(() => {
  feedback.dialogs.length = 0
  feedback.toast = undefined
  vi.mocked(finishApplePurchase).mockReset().mockResolvedValue()
  vi.mocked(getUnfinishedApplePurchases).mockReset().mockResolvedValue([])
  vi.mocked(payWithApple).mockReset().mockResolvedValue(paid('new'))
})

test('a purchase is stored before it is sent, and an answer after its page is gone removes only that one', async () => {
  const { buy } = await open()
  void buy(PRODUCT)
  await advanceTime()
  expect([pending(), getPendingNames()]).toEqual([['new'], ['finance']])

  vi.mocked(getUnfinishedApplePurchases).mockResolvedValue([paid('new'), paid('other')])
  await open()
  expect(getPendingNames()).toEqual(['finance', 'finance'])
  expect(await respond('finance')).toMatchObject({
    transactionId: 'new',
    verifyUrlString: 'receipt of new',
    productId: PRODUCT,
  })
  await respondWith('finance', { code: 1, msg: '凭证有误' })
  expect(pending()).toEqual(['other'])
})

test('restores add no repeats, and leave another member’s purchase alone', async () => {
  leave(2, 'theirs')
  vi.mocked(getUnfinishedApplePurchases).mockResolvedValue([paid('mine'), paid('theirs')])
  for (let visit = 0; visit < 3; visit++) {
    await open()
    expect(await loseTwice()).toBe('mine')
  }
  expect([pending(), pending(2), getPendingNames()]).toEqual([['mine'], ['theirs'], []])
})

test('the phone forgets a purchase once it is credited; one that it hands over all the same goes without a word', async () => {
  vi.mocked(getUnfinishedApplePurchases).mockResolvedValue([paid('six')])
  await open()
  expect(finished()).toEqual([])
  await respond('finance')
  expect([finished(), dialogs(), pending()]).toEqual([['six'], ['支付成功'], undefined])

  await open()
  await respondWith('finance', { code: 601, msg: '该笔充值已经到账' })
  expect([finished(), dialogs(), feedback.toast, pending()]).toEqual([
    ['six', 'six'],
    ['支付成功'],
    undefined,
    undefined,
  ])
})

test('who began to buy gets the coins, whoever is logged in when the phone hands the purchase over', async () => {
  vi.mocked(payWithApple).mockReturnValueOnce(new Promise(() => {}))
  const before = await open(2)
  void before.buy(PRODUCT)
  await advanceTime()

  // The app has ended under the phone's sheet, and the next member buys the same.
  vi.mocked(getUnfinishedApplePurchases).mockResolvedValue([paid('theirs')])
  const { buy } = await open()
  void buy(PRODUCT)
  expect(await respond('finance')).toMatchObject({ transactionId: 'new' })
  expect([pending(2), finished(), getPendingNames()]).toEqual([['theirs'], ['new'], []])

  // In place of selling it again the phone may hand over the one that it still keeps.
  vi.mocked(payWithApple).mockResolvedValue(paid('theirs'))
  void buy(PRODUCT)
  await advanceTime()
  expect([dialogs().at(-1), getPendingNames()]).toEqual(['这笔充值由另一个账号付款，请登录那个账号查收', []])

  await open(2)
  expect(await respond('finance')).toMatchObject({ transactionId: 'theirs' })
  expect([pending(2), finished()]).toEqual([undefined, ['new', 'theirs']])
})

test('a top-up whose answer is lost is asked after, and none is bought beside it without a question', async () => {
  const { buy } = await open()
  void buy(PRODUCT)
  await loseResponse('finance')
  await respondWith('finance', { code: 601, msg: '已到账' })
  expect([dialogs(), pending()]).toEqual([['支付成功'], undefined])

  feedback.dialogs.length = 0
  leave(1, 'late')
  void buy(PRODUCT)
  await respond('finance')
  expect([dialogs(), pending()]).toEqual([['刚才的充值已经到账。要再充值一次吗？'], undefined])
  expect(payWithApple).toHaveBeenCalledOnce()
})

test('three pending purchases forbid a fourth; two do not', async () => {
  leave(1, 'a', 'b')
  const { buy } = await open()
  void buy(PRODUCT)
  await loseResponse('finance')
  await loseResponse('finance')
  await confirm()
  await loseTwice()
  void buy(PRODUCT)
  await advanceTime()
  expect(payWithApple).toHaveBeenCalledOnce()
  expect(dialogs()).toEqual(['您有未到账的充值订单，请稍后再试'])
})

test('a recovery goes on behind a refusal, takes 601 as credited, and claims success only when none is left', async () => {
  leave(1, 'refused', 'known', 'fine')
  const { recover, notice } = await open()
  void recover()
  await respondWith('finance', { code: 1, msg: '凭证有误' })
  expect([feedback.toast?.text, feedback.loadingOverlays.length, getPendingNames()]).toEqual([
    '凭证有误',
    0,
    ['finance'],
  ])
  await respondWith('finance', { code: 601, msg: '已到账' })
  await respond('finance')
  await advanceTime(1000)
  expect([pending(), notice.value]).toEqual([['refused'], ''])

  void recover()
  await respond('finance')
  await advanceTime(1000)
  expect([pending(), notice.value]).toEqual([undefined, 'Lumiq币充值订单已成功恢复'])
  void recover()
  await advanceTime(1000)
  expect(notice.value).toContain('未查找到')
})

test('a recovery stops when somebody else logs in', async () => {
  leave(1, 'a', 'b')
  const { recover } = await open()
  void recover()
  startSession({ token: 'next', userinfo: { userId: 2 } })
  await respond('finance')
  expect([pending(), getPendingNames()]).toEqual([['b'], []])
})

test('a phone without room for a new receipt keeps the older ones for its next start', async () => {
  leave(1, 'old')
  const { buy } = await open()
  void buy(PRODUCT)
  await loseResponse('finance')
  const full = vi.spyOn(localStorage, 'setItem').mockImplementation(() => {
    throw new Error('no room')
  })
  await confirm()
  full.mockRestore()
  expect(pending()).toEqual(['old', 'new'])
  expect(JSON.parse(localStorage.getItem('iosRecoverPayInfo1')!)).toEqual([paid('old')])
  await respond('finance')
})
