import { expect, test, vi } from 'vitest'
import { useTip } from '@/features/circle/tips/useTip'
import { feedback } from '@/platform/feedback'
import { advanceTime } from '../support/clock'
import { confirmDialog, countRequests, LOST, openPageWith, server, startEachTestAnew, switchToIos } from './sellers'

/** On iOS tips are paid with coins. If the response is lost, only the coin balance tells whether the coins were taken. */

startEachTestAnew()

const TIP = 6.5
const BALANCE = 20
const BALANCE_AFTER_TIP = BALANCE - TIP
/** The user has spent coins on something else, too. */
const UNRELATED_BALANCE = 5

const POST_ID = 1
const OTHER_POST_ID = 2
const createPost = (id: number) => ({
  product: { kind: 'post', id },
  fields: {},
  orderFields: {},
  terms: { path: '', query: {} },
})

const target = () => '/pages/home/courseDetail/CourseDetail'
const countTips = () => countRequests('createGratitudeOrder')
function setBalance(remainingSum: number) {
  server.responses = { interactRewardView: { gratitudeAmount: [TIP], remainingSum } }
}

interface LostTipOptions {
  /** The user had never tipped for the post before. */
  isFirstTip?: boolean
  checkTipped?: () => Promise<boolean | 'unknown'>
}
/** The user tips for a post. The response is lost, and the balance can't be loaded until the test sets it. */
async function tipWithLostResponse({ isFirstTip = false, checkTipped }: LostTipOptions = {}) {
  switchToIos()
  setBalance(BALANCE)
  const onTipped = vi.fn()
  const tip = await openPageWith(() => useTip('postTip', { target, onTipped, checkTipped }))
  await tip.openPopup({ ...createPost(POST_ID), isFirstTip })
  server.responses = { interactRewardView: LOST, createGratitudeOrder: LOST }
  await tip.giveTip()
  return { tip, getTippedPosts: () => onTipped.mock.calls.map(([item]) => item.product.id) }
}

test('another tip waits until the balance can be loaded', async () => {
  const { tip, getTippedPosts } = await tipWithLostResponse()
  await tip.giveTip()
  expect(countTips()).toBe(1)
  expect(getTippedPosts()).toEqual([])
})

test.each([
  { situation: 'a lower balance shows that the tip has arrived', balance: BALANCE_AFTER_TIP, tips: 1 },
  { situation: 'with the same balance, the user is asked and tips again', balance: BALANCE, tips: 2 },
])('$situation', async ({ balance, tips }) => {
  const { tip, getTippedPosts } = await tipWithLostResponse()
  setBalance(balance)
  void tip.giveTip()
  await advanceTime()
  confirmDialog()
  await advanceTime()
  expect(countTips()).toBe(tips)
  expect(getTippedPosts()).toEqual([POST_ID])
})

test.each([
  {
    situation: 'has arrived if the post shows it, whatever the balance is',
    balance: UNRELATED_BALANCE,
    isShown: true,
    tips: 1,
  },
  {
    situation: 'is repeated if the post does not show it, whatever the balance is',
    balance: BALANCE_AFTER_TIP,
    isShown: false,
    tips: 2,
  },
])("the user's first tip for a post $situation", async ({ balance, isShown, tips }) => {
  const isNetworkDown = () => server.responses.interactRewardView === LOST
  const { tip } = await tipWithLostResponse({
    isFirstTip: true,
    checkTipped: async () => (isNetworkDown() ? 'unknown' : isShown),
  })
  setBalance(balance)
  await tip.giveTip()
  await advanceTime()
  expect(countTips()).toBe(tips)
})

test('a tip with a lost response is remembered after its page was closed', async () => {
  await tipWithLostResponse()
  const tip = await openPageWith(() => useTip('postTip', { target }))
  setBalance(BALANCE_AFTER_TIP)
  await tip.openPopup(createPost(POST_ID))
  await tip.giveTip()
  await advanceTime()
  expect(countTips()).toBe(1)
  expect(feedback.dialogs).toEqual([])
})

test('a late confirmation counts for the post that was tipped for, not for the one in the popup', async () => {
  const { tip, getTippedPosts } = await tipWithLostResponse()
  setBalance(BALANCE_AFTER_TIP)
  await tip.openPopup(createPost(OTHER_POST_ID))
  void tip.giveTip()
  await advanceTime()
  expect(countTips()).toBe(1)
  expect(getTippedPosts()).toEqual([POST_ID])

  confirmDialog()
  await advanceTime()
  expect(countTips()).toBe(2)
  expect(getTippedPosts()).toEqual([POST_ID, OTHER_POST_ID])
})
