/**
 * On iOS tips are paid with coins. If the response is lost, only the coin balance tells whether the coins were taken.
 */

import { expect, test, vi } from 'vitest'
import { useTip } from '@/features/circle/tips/useTip'
import type { TipStatus } from '@/features/circle/tips/lostCoinTips'
import { feedback } from '@/platform/feedback'
import { advanceTime } from '../support/clock'
import {
  confirmDialogIfOpen,
  countRequests,
  NETWORK_FAILURE,
  openPageWith,
  resetAppBeforeEach,
  server,
} from './sellers'
import { setOs } from './simulatedPhone'

resetAppBeforeEach()

const TIP = 6.5
const BALANCE = 20
const BALANCE_AFTER_TIP = BALANCE - TIP
/** The user has spent coins on something else, too. */
const BALANCE_AFTER_OTHER_PURCHASES = 5

const POST_ID = 1
const OTHER_POST_ID = 2
const createTippablePost = (id: number) => ({
  product: { kind: 'post', id },
  idFields: {},
  extraOrderFields: {},
  terms: { path: '', query: {} },
})

/** The page with the post. */
const getPageUrl = () => '/pages/home/courseDetail/CourseDetail'
const countTips = () => countRequests('createGratitudeOrder')
/** All requests succeed from now on. The server reports this coin balance. */
function restoreNetwork(balance: number) {
  server.responses = { interactRewardView: { gratitudeAmount: [TIP], remainingSum: balance } }
}

interface LostTipOptions {
  /** The user has never tipped for the post before. */
  isFirstTip?: boolean
  /** Asks the server whether the post shows the user's tip. */
  loadTipStatus?: () => Promise<TipStatus>
}
/** The user tips for a post. The response is lost, and the network fails until the test calls `restoreNetwork`. */
async function tipWithLostResponse({ isFirstTip = false, loadTipStatus }: LostTipOptions = {}) {
  setOs('ios')
  restoreNetwork(BALANCE)
  const onTipped = vi.fn()
  const tip = await openPageWith(() => useTip('postTip', { getReturnUrl: getPageUrl, onTipped, loadTipStatus }))
  await tip.openPopup({ ...createTippablePost(POST_ID), isFirstTip })
  server.responses = { interactRewardView: NETWORK_FAILURE, createGratitudeOrder: NETWORK_FAILURE }
  await tip.giveTip()
  return { tip, getTippedPostIds: () => onTipped.mock.calls.map(([item]) => item.product.id) }
}

test('another tip waits until the balance can be loaded', async () => {
  const { tip, getTippedPostIds } = await tipWithLostResponse()
  await tip.giveTip()
  expect(countTips()).toBe(1)
  expect(getTippedPostIds()).toEqual([])
})

test.each([
  { situation: 'a lower balance shows that the tip has arrived', balance: BALANCE_AFTER_TIP, dialogs: 0, tips: 1 },
  {
    situation: 'with the same balance, the user is asked before they tip again',
    balance: BALANCE,
    dialogs: 1,
    tips: 2,
  },
])('$situation', async ({ balance, dialogs, tips }) => {
  const { tip, getTippedPostIds } = await tipWithLostResponse()
  restoreNetwork(balance)
  void tip.giveTip() // Not awaited, since it waits for the dialog.
  await advanceTime()
  expect(feedback.dialogs).toHaveLength(dialogs)
  confirmDialogIfOpen()
  await advanceTime()
  expect(countTips()).toBe(tips)
  expect(getTippedPostIds()).toEqual([POST_ID])
})

// In both cases, the balance alone would suggest the opposite.
test.each([
  {
    situation: 'has arrived if the post shows it, whatever the balance is',
    balance: BALANCE_AFTER_OTHER_PURCHASES,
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
  let tipStatus: TipStatus = 'unknown'
  const { tip } = await tipWithLostResponse({ isFirstTip: true, loadTipStatus: async () => tipStatus })
  tipStatus = isShown ? 'tipped' : 'notTipped'
  restoreNetwork(balance)
  await tip.giveTip()
  await advanceTime()
  expect(countTips()).toBe(tips)
})

test('after lost tips for two posts, the user is asked before they tip again for either', async () => {
  const { tip } = await tipWithLostResponse()
  restoreNetwork(BALANCE)
  await tip.openPopup(createTippablePost(OTHER_POST_ID))
  server.responses.createGratitudeOrder = NETWORK_FAILURE
  await tip.giveTip()
  expect(countTips()).toBe(2)

  restoreNetwork(BALANCE)
  for (const postId of [POST_ID, OTHER_POST_ID]) {
    await tip.openPopup(createTippablePost(postId))
    void tip.giveTip() // Not awaited, since it waits for the dialog.
    await advanceTime()
    expect(feedback.dialogs, `post ${postId}`).toHaveLength(1)
    feedback.dialogs[0].close({ confirmed: false, value: '' })
    await advanceTime()
  }
  expect(countTips()).toBe(2)
})

test('a tip with a lost response is remembered after its page was closed', async () => {
  await tipWithLostResponse()
  const tip = await openPageWith(() => useTip('postTip', { getReturnUrl: getPageUrl })) // Closes the first page.
  restoreNetwork(BALANCE_AFTER_TIP)
  await tip.openPopup(createTippablePost(POST_ID))
  await tip.giveTip()
  await advanceTime()
  expect(countTips()).toBe(1)
  expect(feedback.dialogs).toEqual([])
})

test('a late confirmation counts for the post that was tipped for, not for the one in the popup', async () => {
  const { tip, getTippedPostIds } = await tipWithLostResponse()
  restoreNetwork(BALANCE_AFTER_TIP)
  await tip.openPopup(createTippablePost(OTHER_POST_ID))
  void tip.giveTip()
  await advanceTime()
  expect(countTips()).toBe(1)
  expect(getTippedPostIds()).toEqual([POST_ID])

  // The app tells the user about the first tip, and asks whether to go on with the second.
  confirmDialogIfOpen()
  await advanceTime()
  expect(countTips()).toBe(2)
  expect(getTippedPostIds()).toEqual([POST_ID, OTHER_POST_ID])
})
