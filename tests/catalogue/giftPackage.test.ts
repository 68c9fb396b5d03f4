/** Gift packages: free courses that users have to claim before they can study them. */

import { beforeEach, describe, expect, test } from 'vitest'
import { FAMILY_CLASS } from '@/features/catalogue/packages/giftPackages'
import { formatCourseDuration } from '@/features/catalogue/packages/packageCourses'
import { useGiftPackage } from '@/features/catalogue/packages/useGiftPackage'
import { feedback } from '@/platform/feedback'
import { phonePrompt } from '@/store/gate'
import { session } from '@/store/session'
import { advanceTime } from '../support/clock'
import { holdRequests } from '../support/heldRequests'
import { runInPage } from '../support/runInPage'

const { respond, respondWithEnvelope, loseResponse, getPendingEndpoints } = holdRequests()
const NETWORK_ERROR = '网络异常，请稍后再试!'

beforeEach(() => {
  feedback.toast = undefined
  phonePrompt.isShown = false
})
// `runInPage` logs in a user with a phone number, so `session.isBindTel` is 1 until the server says otherwise.

const openPackage = () => runInPage(() => useGiftPackage(FAMILY_CLASS))

test('a network error does not mean that the user has not claimed the package', async () => {
  const { request } = await openPackage()
  await loseResponse('isReceive')
  expect(request.data.value).toBeUndefined()
  expect(request.errorMessage.value).toBe(NETWORK_ERROR)
})

describe('claiming a package', () => {
  /**
   * Opens a package that the user hasn't claimed, and taps the button. The app then first requests the user's phone
   * number, with the endpoint `settings`.
   */
  async function startClaim() {
    const gift = await openPackage()
    await respond('isReceive', false)
    void gift.claim()
    return gift
  }
  function expectNoClaim({ request, isJustClaimed }: ReturnType<typeof useGiftPackage>) {
    expect(request.data.value?.isClaimed).toBe(false)
    expect(isJustClaimed.value).toBe(false)
    expect(getPendingEndpoints()).not.toContain('collectGiftPackage')
  }

  test('needs a phone number', async () => {
    const gift = await startClaim()
    await respond('settings', { telephone: '' })
    expect(phonePrompt.isShown).toBe(true)
    expect(session.isBindTel).toBe(0)
    expect(feedback.toast).toBeUndefined()
    expectNoClaim(gift)
  })

  test('needs a phone number if the server rejects the request for it', async () => {
    const gift = await startClaim()
    await respondWithEnvelope('settings', { code: 1, msg: '请先绑定' })
    expect(phonePrompt.isShown).toBe(true)
    expect(session.isBindTel).toBe(0)
    expect(feedback.toast?.text).toBe('请先绑定')
    expectNoClaim(gift)
  })

  test('stops after a network error, without asking for a phone number', async () => {
    const gift = await startClaim()
    await loseResponse('settings')
    expect(phonePrompt.isShown).toBe(false)
    expect(session.isBindTel).toBe(1)
    expect(feedback.toast?.text).toBe(NETWORK_ERROR)
    expectNoClaim(gift)
  })

  test('first confirms the success, and then loads the courses', async () => {
    const { request, isJustClaimed } = await startClaim()
    await respond('settings', { telephone: '13800001000' })
    await respond('collectGiftPackage')
    expect(isJustClaimed.value).toBe(true)
    expect(request.data.value?.isClaimed).toBe(false)

    await advanceTime(1500)
    expect(isJustClaimed.value).toBe(false)
    await respond('isReceive', true)
    await respond('getGiftPackageList', { giftPackagePojoList: [{ courseId: 5 }] })
    expect(request.data.value).toMatchObject({ isClaimed: true, courses: [{ id: 5 }] })
  })

  test('shows why the server has rejected it', async () => {
    const gift = await startClaim()
    await respond('settings', { telephone: '13800001000' })
    await respondWithEnvelope('collectGiftPackage', { code: 1, msg: '活动已结束' })
    expect(feedback.toast?.text).toBe('活动已结束')
    expect(phonePrompt.isShown).toBe(false)
    expectNoClaim(gift)
  })
})

test.each([
  { duration: '00:05:30', text: '05分30秒' },
  { duration: '01:02:03', text: '01时02分03秒' },
  { duration: '', text: '0分0秒' },
  { duration: undefined, text: '0分0秒' },
])('the duration $duration is shown as $text', ({ duration, text }) => {
  expect(formatCourseDuration(duration)).toBe(text)
})
