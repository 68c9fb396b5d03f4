import { expect, test } from 'vitest'
import { topPage } from '@/navigation'
import { emitPageEvent } from '@/navigation/page'
import { useMember } from '@/pages/mine/useMember'
import { storage } from '@/platform/storage'
import { session, startSession } from '@/store/session'
import { advanceTime } from '../support/clock'
import { holdRequests } from '../support/heldRequests'
import { runInPage } from '../support/runInPage'

const { respond } = holdRequests()

/** The skeleton disappears this long after the responses. */
const RENDER_MS = 50
const COACH = { userinfo: { nickname: '教练', telephone: '1' } }

/** Opens the "mine" tab, and loads it for a coach. */
async function openTabOfCoach() {
  const tab = await runInPage(useMember)
  await respond('loadCoachPermission', { story: true })
  await respond('hasRole', true)
  await respond('memberIndex', COACH)
  await advanceTime(RENDER_MS)
  return tab
}
/** The tab loads its data again whenever it appears. */
const reopenTab = () => void emitPageEvent(topPage.value!, 'show', undefined)

test('the tab replaces its skeleton by the loaded record, and stores the record for other pages', async () => {
  const { viewer, showsSkeleton } = await openTabOfCoach()
  expect(viewer.value.isCoach).toBe(true)
  expect(showsSkeleton.value).toBe(false)
  expect(storage.get('userInfos')).toMatchObject({ nickname: '教练', identityColorValue: '120, 150, 208' })
})

test('when the tab appears again, the skeleton does not cover the earlier record', async () => {
  const { showsSkeleton } = await openTabOfCoach()
  reopenTab()
  await respond('hasRole', true)
  expect(showsSkeleton.value).toBe(false)
})

test('after another user has logged in, responses for the previous user are neither shown nor stored', async () => {
  const { viewer, showsSkeleton } = await openTabOfCoach()
  reopenTab()
  await respond('hasRole', true)
  startSession({ token: 'next', userinfo: { userId: 2, telephone: '2' } })
  await respond('loadCoachPermission', { story: true })
  await respond('memberIndex', COACH)
  await advanceTime(RENDER_MS)
  expect(viewer.value).toMatchObject({ isCoach: false, canSeeCompany: false })
  expect(viewer.value.member).toEqual({})
  expect(session.userinfo.telephone).toBe('2')
  expect(showsSkeleton.value).toBe(true)
})
