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
import { pass } from '../support/clock'
import { holdCalls } from '../support/heldCalls'
import { onPage } from '../support/onPage'

vi.mock('@/platform/applePay', () => ({
  loadAppleProducts: async () => {},
  payWithApple: vi.fn(),
  getUnfinishedApplePurchases: vi.fn(),
  finishApplePurchase: vi.fn(),
}))

const { answer, reply, waiting } = holdCalls()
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
  const made = await onPage(() => ({ buy: useTopUp(() => {}), ...useRecovery(() => {}) }))
  startSession({ token: `of ${userId}`, userinfo: { userId, telephone: '1' } })
  await pass(200)
  return made
}

/** The call and the question after it. */
async function loseTwice() {
  const [first, second] = [await reply('finance', 'lost'), await reply('finance', 'lost')]
  expect(second.transactionId).toBe(first.transactionId)
  return first.transactionId
}
async function confirm() {
  await pass()
  feedback.dialogs.pop()!.close({ confirmed: true, value: '' })
  await pass()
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
  await pass()
  expect([pending(), waiting()]).toEqual([['new'], ['finance']])

  vi.mocked(getUnfinishedApplePurchases).mockResolvedValue([paid('new'), paid('other')])
  await open()
  expect(waiting()).toEqual(['finance', 'finance'])
  expect(await answer('finance')).toMatchObject({
    transactionId: 'new',
    verifyUrlString: 'receipt of new',
    productId: PRODUCT,
  })
  await reply('finance', { code: 1, msg: '凭证有误' })
  expect(pending()).toEqual(['other'])
})

test('restores add no repeats, and leave another member’s purchase alone', async () => {
  leave(2, 'theirs')
  vi.mocked(getUnfinishedApplePurchases).mockResolvedValue([paid('mine'), paid('theirs')])
  for (let visit = 0; visit < 3; visit++) {
    await open()
    expect(await loseTwice()).toBe('mine')
  }
  expect([pending(), pending(2), waiting()]).toEqual([['mine'], ['theirs'], []])
})

test('the phone forgets a purchase once it is credited; one that it hands over all the same goes without a word', async () => {
  vi.mocked(getUnfinishedApplePurchases).mockResolvedValue([paid('six')])
  await open()
  expect(finished()).toEqual([])
  await answer('finance')
  expect([finished(), dialogs(), pending()]).toEqual([['six'], ['支付成功'], undefined])

  await open()
  await reply('finance', { code: 601, msg: '该笔充值已经到账' })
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
  await pass()

  // The app has ended under the phone's sheet, and the next member buys the same.
  vi.mocked(getUnfinishedApplePurchases).mockResolvedValue([paid('theirs')])
  const { buy } = await open()
  void buy(PRODUCT)
  expect(await answer('finance')).toMatchObject({ transactionId: 'new' })
  expect([pending(2), finished(), waiting()]).toEqual([['theirs'], ['new'], []])

  // In place of selling it again the phone may hand over the one that it still keeps.
  vi.mocked(payWithApple).mockResolvedValue(paid('theirs'))
  void buy(PRODUCT)
  await pass()
  expect([dialogs().at(-1), waiting()]).toEqual(['这笔充值由另一个账号付款，请登录那个账号查收', []])

  await open(2)
  expect(await answer('finance')).toMatchObject({ transactionId: 'theirs' })
  expect([pending(2), finished()]).toEqual([undefined, ['new', 'theirs']])
})

test('a top-up whose answer is lost is asked after, and none is bought beside it without a question', async () => {
  const { buy } = await open()
  void buy(PRODUCT)
  await reply('finance', 'lost')
  await reply('finance', { code: 601, msg: '已到账' })
  expect([dialogs(), pending()]).toEqual([['支付成功'], undefined])

  feedback.dialogs.length = 0
  leave(1, 'late')
  void buy(PRODUCT)
  await answer('finance')
  expect([dialogs(), pending()]).toEqual([['刚才的充值已经到账。要再充值一次吗？'], undefined])
  expect(payWithApple).toHaveBeenCalledOnce()
})

test('three pending purchases forbid a fourth; two do not', async () => {
  leave(1, 'a', 'b')
  const { buy } = await open()
  void buy(PRODUCT)
  await reply('finance', 'lost')
  await reply('finance', 'lost')
  await confirm()
  await loseTwice()
  void buy(PRODUCT)
  await pass()
  expect(payWithApple).toHaveBeenCalledOnce()
  expect(dialogs()).toEqual(['您有未到账的充值订单，请稍后再试'])
})

test('a recovery goes on behind a refusal, takes 601 as credited, and claims success only when none is left', async () => {
  leave(1, 'refused', 'known', 'fine')
  const { recover, notice } = await open()
  void recover()
  await reply('finance', { code: 1, msg: '凭证有误' })
  expect([feedback.toast?.text, feedback.loadingOverlays.length, waiting()]).toEqual(['凭证有误', 0, ['finance']])
  await reply('finance', { code: 601, msg: '已到账' })
  await answer('finance')
  await pass(1000)
  expect([pending(), notice.value]).toEqual([['refused'], ''])

  void recover()
  await answer('finance')
  await pass(1000)
  expect([pending(), notice.value]).toEqual([undefined, 'Lumiq币充值订单已成功恢复'])
  void recover()
  await pass(1000)
  expect(notice.value).toContain('未查找到')
})

test('a recovery stops when somebody else logs in', async () => {
  leave(1, 'a', 'b')
  const { recover } = await open()
  void recover()
  startSession({ token: 'next', userinfo: { userId: 2 } })
  await answer('finance')
  expect([pending(), waiting()]).toEqual([['b'], []])
})

test('a phone without room for a new receipt keeps the older ones for its next start', async () => {
  leave(1, 'old')
  const { buy } = await open()
  void buy(PRODUCT)
  await reply('finance', 'lost')
  const full = vi.spyOn(localStorage, 'setItem').mockImplementation(() => {
    throw new Error('no room')
  })
  await confirm()
  full.mockRestore()
  expect(pending()).toEqual(['old', 'new'])
  expect(JSON.parse(localStorage.getItem('iosRecoverPayInfo1')!)).toEqual([paid('old')])
  await answer('finance')
})
