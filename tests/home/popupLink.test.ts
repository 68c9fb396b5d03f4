/** What a tap on a pop-up picture opens. */

import { beforeEach, expect, test } from 'vitest'
import { MINI_PROGRAM_JUMP_TYPE, type PopupPicture } from '@/apis/records/home'
import { relaunch, topPage } from '@/navigation'
import { openPopupLink } from '@/pages/index/popup/openPopupLink'
import { phonePrompt } from '@/store/gate'
import { setHasPhone, startSession } from '@/store/session'
import { stubNativeBridge } from '../support/nativeBridge'

/** Any page that none of the pictures links to. */
const START_PAGE = 'pages/agreement/agreement'

/** The server still links to the old page of live rooms. The app opens the new one. */
const LIVE_URL = '/pages/home/live/Live?id=6'

// Links change the page, and the last test takes the phone number away. Setting both again keeps
// the tests independent of their order.
beforeEach(async () => {
  startSession({ token: 't', userinfo: { userId: 1, telephone: '13800001000' } })
  setHasPhone(true)
  phonePrompt.isShown = false
  await relaunch(START_PAGE)
})

/**
 * Fills in the two fields that don't matter here, so each case names only those that decide where
 * the tap leads.
 */
const openLink = (fields: Partial<PopupPicture>) => openPopupLink({ id: 1, image: '', ...fields })

test.each([
  {
    name: 'a page of the app',
    link: { jumpUrl: '/pages/home/courseDetail/CourseDetail?courseId=1' },
    path: 'pages/home/courseDetail/CourseDetail',
    query: { courseId: '1' },
  },
  {
    name: 'a training, and adds that the user came from the pop-up picture',
    link: { jumpUrl: '/pages/profile/aiShortVideo/Detail?id=3' },
    path: 'pages/profile/aiShortVideo/Detail',
    query: { id: '3', entryScene: 'popup' },
  },
  { name: 'a live room', link: { jumpUrl: LIVE_URL }, path: 'pages/home/wxLive/WxLive', query: { id: '6' } },
  {
    name: 'the page in `jumpUrl` if the picture lacks the id of its mini program',
    link: { jumpUrl: '/pages/home/courseDetail/CourseDetail', jumpType: MINI_PROGRAM_JUMP_TYPE },
    path: 'pages/home/courseDetail/CourseDetail',
    query: {},
  },
])('a pop-up picture opens $name', async ({ link, path, query }) => {
  await openLink(link)
  expect(topPage.value!.path).toBe(path)
  expect(topPage.value!.query).toEqual(query)
  // The prompt is checked for each link because a live room depends on the phone number, and here
  // the user has one.
  expect(phonePrompt.isShown).toBe(false)
})

test('a pop-up picture opens a mini program', async () => {
  // The bridge has to be replaced before the tap, because the app calls it while it opens the
  // link.
  const { getArguments } = stubNativeBridge({ results: { isInstalled: true } }) // WeChat is installed.
  await openLink({
    jumpType: MINI_PROGRAM_JUMP_TYPE,
    miniProgramAppId: 'wx1',
    miniProgramOriginalId: 'gh_1',
    miniProgramPagePath: 'pages/a',
  })
  // The array must hold exactly one call, though that call may have further fields. The mini
  // program is addressed by its original id, 'gh_1', and not by 'wx1'.
  expect(getArguments('launchMiniProgram')).toMatchObject([{ originalId: 'gh_1', path: 'pages/a' }])
  expect(topPage.value!.path).toBe(START_PAGE)
})

test('the app asks for a phone number before it opens a live room', async () => {
  // Only this flag changes; the session stays. The same link opens the live room in the table
  // above, so the missing phone number is the one difference.
  setHasPhone(false)
  await openLink({ jumpUrl: LIVE_URL })
  expect(phonePrompt.isShown).toBe(true)
  expect(topPage.value!.path).toBe(START_PAGE)
})
