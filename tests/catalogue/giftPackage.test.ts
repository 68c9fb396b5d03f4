/** Gift packages: free courses that users have to claim before they can study them. */

import { beforeEach, describe, expect, test } from 'vitest'
import { FAMILY_CLASS_PACKAGE } from '@/features/catalogue/packages/giftPackages'
import { useGiftPackage } from '@/features/catalogue/packages/useGiftPackage'
import { feedback, MESSAGE_READING_MS } from '@/platform/feedback'
import { phonePrompt } from '@/store/gate'
import { lacksPhoneNumber, startSession } from '@/store/session'
import { advanceTime } from '../support/clock'
import { holdRequests } from '../support/heldRequests'
import { runInPage } from '../support/runInPage'

/**
 * Requests wait until a test answers them by the name of their endpoint, so each test decides the
 * order of responses and can look at what is still pending.
 */
const { respond, respondWithEnvelope, loseResponse, getPendingEndpoints } = holdRequests()
const NETWORK_ERROR = '网络异常，请稍后再试!'

// Both values live in modules that the tests share. A message or prompt left by one test would
// otherwise distort the checks of the next.
beforeEach(() => {
  feedback.toast = undefined
  phonePrompt.isShown = false
})
const openPackage = () => runInPage(() => useGiftPackage(FAMILY_CLASS_PACKAGE))

test('a network error does not mean that the user has not claimed the package', async () => {
  const { request } = await openPackage()
  await loseResponse('isReceive')
  // The data stays undefined instead of becoming a package with `isClaimed: false`, which would
  // present a failed check as an answer.
  expect(request.data.value).toBeUndefined()
  expect(request.errorMessage.value).toBe(NETWORK_ERROR)
})

test('the courses of a user disappear if those of the next user cannot be loaded', async () => {
  const { request } = await openPackage()
  await respond('isReceive', true)
  await respond('getGiftPackageList', { giftPackagePojoList: [{ courseId: 5 }] })
  expect(request.data.value?.courses).toHaveLength(1)

  // The change of user alone makes the page ask again, without a call from the test. The first
  // user's course must not remain when that request fails.
  startSession({ token: 'next', userinfo: { userId: 2 } })
  await loseResponse('isReceive')
  expect(request.data.value).toBeUndefined()
})

describe('claiming a package', () => {
  /**
   * Opens a package that the user hasn't claimed, and taps the button. The app then first requests the user's phone
   * number, with the endpoint `settings`.
   */
  async function startClaim() {
    const packageState = await openPackage()
    await respond('isReceive', false)
    // Not awaited, because the claim depends on responses that each test gives only later.
    void packageState.claim()
    return packageState
  }
  // Checks that a claim came to nothing: the package is still unclaimed, no confirmation shows,
  // and no claim request is waiting. After a rejected claim, the last check also means that the
  // app hasn't sent it again.
  function expectNoClaim({ request, isJustClaimed }: ReturnType<typeof useGiftPackage>) {
    expect(request.data.value?.isClaimed).toBe(false)
    expect(isJustClaimed.value).toBe(false)
    expect(getPendingEndpoints()).not.toContain('collectGiftPackage')
  }

  test('the app asks for a phone number if the user has none', async () => {
    const packageState = await startClaim()
    // An empty number in a successful response is an answer, not an error, so the prompt appears
    // without a message.
    await respond('settings', { telephone: '' })
    expect(phonePrompt.isShown).toBe(true)
    expect(lacksPhoneNumber()).toBe(true)
    expect(feedback.toast).toBeUndefined()
    expectNoClaim(packageState)
  })

  test('the app asks for a phone number if the server refuses to say whether there is one', async () => {
    const packageState = await startClaim()
    // A response with code 1 counts as a refusal. Unlike a lost response, it marks the number as
    // missing, and its text is shown along with the prompt.
    await respondWithEnvelope('settings', { code: 1, msg: '请先绑定' })
    expect(phonePrompt.isShown).toBe(true)
    expect(lacksPhoneNumber()).toBe(true)
    expect(feedback.toast?.text).toBe('请先绑定')
    expectNoClaim(packageState)
  })

  test('after a network error, the app neither claims the package nor asks for a phone number', async () => {
    const packageState = await startClaim()
    await loseResponse('settings')
    expect(phonePrompt.isShown).toBe(false)
    expect(lacksPhoneNumber()).toBe(false) // `runInPage` logs in a user who has a phone number.
    expect(feedback.toast?.text).toBe(NETWORK_ERROR)
    expectNoClaim(packageState)
  })

  test('the page first confirms a successful claim, and then loads the courses', async () => {
    const { request, isJustClaimed } = await startClaim()
    await respond('settings', { telephone: '13800001000' })
    await respond('collectGiftPackage')
    expect(isJustClaimed.value).toBe(true)
    expect(request.data.value?.isClaimed).toBe(false) // The page loads the package again only after the message.

    // Moves the clock past the confirmation. Only then does the page ask whether the package is
    // claimed, and after a yes it requests the courses, so the responses must come in this order.
    await advanceTime(MESSAGE_READING_MS)
    expect(isJustClaimed.value).toBe(false)
    await respond('isReceive', true)
    await respond('getGiftPackageList', { giftPackagePojoList: [{ courseId: 5 }] })
    expect(request.data.value).toMatchObject({ isClaimed: true, courses: [{ id: 5 }] })
  })

  test('the page shows why the server has rejected a claim', async () => {
    const packageState = await startClaim()
    await respond('settings', { telephone: '13800001000' })
    // The phone number was accepted, so the rejection concerns the claim itself and must not bring
    // up the prompt.
    await respondWithEnvelope('collectGiftPackage', { code: 1, msg: '活动已结束' })
    expect(feedback.toast?.text).toBe('活动已结束')
    expect(phonePrompt.isShown).toBe(false)
    expectNoClaim(packageState)
  })
})
