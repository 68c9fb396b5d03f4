/**
 * On iOS tips are paid with coins. If the response is lost, only the coin balance tells whether the coins were taken.
 */

import { expect, test, vi } from 'vitest'
import { useTip } from '@/features/circle/tips/useTip'
import type { TipStatus } from '@/features/circle/tips/lostCoinTips'
import { feedback } from '@/platform/feedback'
import { confirmDialogIfOpen, openPageWith, resetAppBeforeEach } from './composables'
import { countRequests, NETWORK_FAILURE, server } from './fakeServer'
import { setOs } from './simulatedPhone'
import { letAppReact } from './waits'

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

/** Returns the path of the page that `openPageWith` opens. The posts of these tests are on it. */
const getPageUrl = () => '/pages/home/courseDetail/CourseDetail'
const countTips = () => countRequests('createGratitudeOrder')

/** Lets all further requests succeed, and makes the server report this coin balance. */
function respondWithBalance(balance: number) {
  server.responses = { interactRewardView: { gratitudeAmount: [TIP], remainingSum: balance } }
}

interface LostTipOptions {
  /** Whether this is the user's first tip for the post. */
  isFirstTip?: boolean
  /** Asks the server whether the post shows the user's tip. */
  loadTipStatus?: () => Promise<TipStatus>
}

/** Tips for a post. The response is lost, and the network fails until the test calls `respondWithBalance`. */
async function tipWithLostResponse({ isFirstTip = false, loadTipStatus }: LostTipOptions = {}) {
  setOs('ios')
  respondWithBalance(BALANCE)
  const onTipped = vi.fn()
  const tip = await openPageWith(() => useTip('postTip', { getReturnUrl: getPageUrl, onTipped, loadTipStatus }))
  await tip.openPopup({ ...createTippablePost(POST_ID), isFirstTip })
  server.responses = { interactRewardView: NETWORK_FAILURE, createGratitudeOrder: NETWORK_FAILURE }
  await tip.giveTip()
  return { tip, getTippedPostIds: () => onTipped.mock.calls.map(([item]) => item.product.id) }
}

/** Taps the button. If the app then asks something, the dialog is open afterwards. */
async function giveTipUntilDialog(tip: ReturnType<typeof useTip>) {
  void tip.giveTip() // Not awaited, since it waits for the dialog.
  await letAppReact()
}

test('no other tip is sent while the balance cannot be loaded', async () => {
  const { tip, getTippedPostIds } = await tipWithLostResponse()
  await tip.giveTip()
  expect(countTips()).toBe(1)
  expect(getTippedPostIds()).toEqual([])
})

test.each([
  {
    situation: 'a lower balance shows that the tip has arrived',
    balance: BALANCE_AFTER_TIP,
    dialogCount: 0,
    tipCount: 1,
  },
  {
    situation: 'with the same balance, the user is asked before they tip again',
    balance: BALANCE,
    dialogCount: 1,
    tipCount: 2,
  },
])('$situation', async ({ balance, dialogCount, tipCount }) => {
  const { tip, getTippedPostIds } = await tipWithLostResponse()
  respondWithBalance(balance)
  await giveTipUntilDialog(tip)
  expect(feedback.dialogs).toHaveLength(dialogCount)
  confirmDialogIfOpen()
  await letAppReact()
  expect(countTips()).toBe(tipCount)
  expect(getTippedPostIds()).toEqual([POST_ID])
})

// In both cases, the balance alone would suggest the opposite.
test.each([
  {
    situation: 'counts as sent if the post shows it, whatever the balance is',
    balance: BALANCE_AFTER_OTHER_PURCHASES,
    tipStatus: 'tipped',
    tipCount: 1,
  },
  {
    situation: 'is sent again if the post does not show it, whatever the balance is',
    balance: BALANCE_AFTER_TIP,
    tipStatus: 'notTipped',
    tipCount: 2,
  },
] as const)("the user's first tip for a post $situation", async ({ balance, tipStatus, tipCount }) => {
  const loadTipStatus = vi.fn(async (): Promise<TipStatus> => 'unknown')
  const { tip } = await tipWithLostResponse({ isFirstTip: true, loadTipStatus })
  loadTipStatus.mockResolvedValue(tipStatus)
  respondWithBalance(balance)
  await tip.giveTip()
  await letAppReact()
  expect(countTips()).toBe(tipCount)
})

test('after lost tips for two posts, the user is asked before they tip again for either', async () => {
  const { tip } = await tipWithLostResponse()
  respondWithBalance(BALANCE)
  await tip.openPopup(createTippablePost(OTHER_POST_ID))
  server.responses.createGratitudeOrder = NETWORK_FAILURE
  await tip.giveTip()
  expect(countTips()).toBe(2)

  respondWithBalance(BALANCE)
  for (const postId of [POST_ID, OTHER_POST_ID]) {
    await tip.openPopup(createTippablePost(postId))
    await giveTipUntilDialog(tip)
    expect(feedback.dialogs, `post ${postId}`).toHaveLength(1)
    feedback.dialogs[0].close({ confirmed: false, value: '' })
    await letAppReact()
  }
  expect(countTips()).toBe(2)
})

test('a tip with a lost response is remembered after its page was closed', async () => {
  await tipWithLostResponse()
  const tip = await openPageWith(() => useTip('postTip', { getReturnUrl: getPageUrl })) // Closes the first page.
  respondWithBalance(BALANCE_AFTER_TIP)
  await tip.openPopup(createTippablePost(POST_ID))
  await tip.giveTip()
  await letAppReact()
  expect(countTips()).toBe(1)
  expect(feedback.dialogs).toEqual([])
})

test('a late confirmation counts for the post that was tipped for, not for the one in the popup', async () => {
  const { tip, getTippedPostIds } = await tipWithLostResponse()
  respondWithBalance(BALANCE_AFTER_TIP)
  await tip.openPopup(createTippablePost(OTHER_POST_ID))
  await giveTipUntilDialog(tip)
  expect(countTips()).toBe(1)
  expect(getTippedPostIds()).toEqual([POST_ID])

  // The app tells the user about the first tip, and asks whether to go on with the second.
  confirmDialogIfOpen()
  await letAppReact()
  expect(countTips()).toBe(2)
  expect(getTippedPostIds()).toEqual([POST_ID, OTHER_POST_ID])
})
