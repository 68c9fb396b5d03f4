/** Links to short videos that users share with their friends. */

import type { MockServer } from '../../server/core/mockServer.ts'
import { expect, test } from '../support/app.ts'
import { getSentFields, tapOnScreen } from '../support/pageActions.ts'
import { expectCurrentVideo, getVideoButton, VIDEO_TAB_PATH, VIDEOS } from './feedActions.ts'

/** A past class of the seed data. `VIDEOS.kite` is one of its highlights. */
const PAST_CLASS_ID = 403
const CLASS_HIGHLIGHTS_PATH = '/pages/practicalUser/previousReview/swiperVideoList/SwiperVideoList'

/** Any user who isn't one of the friends in these tests. */
const USER = 4

/**
 * Returns the ids of the friends whose links the user has opened. The app reports them to the server with `lockFans`.
 */
const getReportedFriends = (server: MockServer) =>
  getSentFields(server, 'lockFans').map(({ recommendId }) => recommendId)

test('a shared link opens its video, also while the app is running, and the server learns who has shared it', async ({
  startApp,
  server,
}) => {
  const friendIds = ['1002', '1003']
  const [firstFriendId, secondFriendId] = friendIds
  const page = await startApp({
    path: `${VIDEO_TAB_PATH}?vId=${VIDEOS.cryingChild.id}&promoteId=${firstFriendId}`,
    user: USER,
  })
  await expectCurrentVideo(page, VIDEOS.cryingChild)

  // Another link arrives while the app is running.
  const link = `korvexvlmr://appParam${VIDEO_TAB_PATH}?vId=${VIDEOS.exercise.id}&promoteId=${secondFriendId}`
  // The app adds `phone.launch` after the first page has opened.
  await page.waitForFunction(() => window.phone?.launch)
  await page.evaluate((url) => window.phone?.launch?.(url), link)
  await expect(page).toHaveURL(new RegExp(`vId=${VIDEOS.exercise.id}`))
  await expect
    .poll(() => getSentFields(server, 'getVideoRecommendList').at(-1))
    .toMatchObject({ videoId: String(VIDEOS.exercise.id) })
  await expect.poll(() => getReportedFriends(server)).toEqual(friendIds)
})

test('a shared link to a highlight of a class opens it, and the server learns who has shared it', async ({
  startApp,
  server,
}) => {
  const friendId = '1004'
  const query = `vId=${VIDEOS.kite.id}&activityId=${PAST_CLASS_ID}&promoteId=${friendId}`
  const page = await startApp({ path: `${CLASS_HIGHLIGHTS_PATH}?${query}`, user: USER })
  await expectCurrentVideo(page, VIDEOS.kite)
  await expect.poll(() => getReportedFriends(server)).toEqual([friendId])
})

test('the highlights of a class start with the tapped video, which can be shared and added to the favorites', async ({
  startApp,
  server,
}) => {
  const path = `/pages/practicalUser/previousReview/index?activityId=${PAST_CLASS_ID}`
  const page = await startApp({ path, user: 'main' })
  await page.getByRole('button', { name: /带孩子去放风筝/ }).click()
  await expectCurrentVideo(page, VIDEOS.kite)
  await getVideoButton(page, '收藏').click()
  await tapOnScreen(page, '分享当前视频')
  const linkCard = page.getByRole('dialog', { name: /发送给朋友/ })
  await expect(linkCard).toContainText('带孩子去放风筝')
  // The link has no further parameters, such as the `isShare` of other shared links.
  const linkQuery = `vId=${VIDEOS.kite.id}&activityId=${PAST_CLASS_ID}&promoteId=1001`
  await expect(linkCard).toContainText(new RegExp(`${linkQuery}(?!&)`))
  expect(getSentFields(server, 'addFavorites')).toMatchObject([{ type: 'excellentVideo', id: String(VIDEOS.kite.id) }])
  // 分享当前视频 is in the title bar. Only shares by the button beside the video are counted, which the app reports before
  // it opens the dialog.
  expect(getSentFields(server, 'videoShare')).toEqual([])
})
