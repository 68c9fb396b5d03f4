/** Tests how the "mine" tab loads the user's record. */

import { expect, test } from 'vitest'
import { DEFAULT_RGB } from '@/pages/mine/header'
import { useMember } from '@/pages/mine/useMember'
import { storage } from '@/platform/storage'
import { session, startSession } from '@/store/session'
import { holdRequests } from '../support/heldRequests'
import { returnToPage, runInPage } from '../support/runInPage'

/**
 * A request waits until the test answers it with `respond`, so the tests decide which responses
 * come before or after a change of page or user.
 */
const { respond } = holdRequests()

const MEMBER_RESPONSE = { userinfo: { nickname: '教练', telephone: '1' } }

/** Opens the "mine" tab, and loads it for a coach. */
async function openTabOfCoach() {
  const tab = await runInPage(useMember)
  await respond('loadCoachPermission', { story: true })
  await respond('hasRole', true)
  await respond('memberIndex', MEMBER_RESPONSE)
  return tab
}

test('the tab shows the loaded record in place of the skeleton, and stores the record for other pages', async () => {
  const { viewer, showsSkeleton } = await openTabOfCoach()
  expect(viewer.value.isCoach).toBe(true)
  expect(showsSkeleton.value).toBe(false)
  // The response contains no color, so the stored record must have been completed with the
  // default.
  expect(storage.get('userInfos')).toMatchObject({ nickname: '教练', identityColorValue: DEFAULT_RGB })
})

test('when the tab appears again, the skeleton does not cover the earlier record', async () => {
  const { showsSkeleton } = await openTabOfCoach()
  returnToPage()
  await respond('hasRole', true)
  // The request for the record is still pending.
  expect(showsSkeleton.value).toBe(false)
})

test('after another user has logged in, responses for the previous user are neither shown nor stored', async () => {
  const { viewer, showsSkeleton } = await openTabOfCoach()
  returnToPage()
  await respond('hasRole', true)
  startSession({ token: 'next', userinfo: { userId: 2, telephone: '2' } })
  // Opening the tab has stored a record already. With it gone, a late write by an old response
  // shows up in the check for `undefined` below.
  storage.remove('userInfos')
  // These two requests were sent for the previous user.
  await respond('loadCoachPermission', { story: true })
  await respond('memberIndex', MEMBER_RESPONSE)
  expect(viewer.value).toMatchObject({ isCoach: false, canSeeCompanySales: false })
  expect(viewer.value.member).toEqual({})
  // The old response has the telephone `1`, so `2` shows that it didn't overwrite the new session.
  expect(session.userinfo.telephone).toBe('2')
  expect(storage.get('userInfos')).toBeUndefined()
  // No record of the new user has been loaded, so the skeleton is back.
  expect(showsSkeleton.value).toBe(true)
})
