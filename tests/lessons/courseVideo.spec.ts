/** Tests the video and the audio recording of a course. */

import { expect, test } from '../support/app.ts'
import { getButton, getSentFields, tap, tapInPopup } from '../support/pageActions.ts'
import { FREE_COURSE_ID, getCoursePath, getVideo, getVideoTime, isVideoPaused } from './lessonPages.ts'

/** A course of a teacher that the user `learner` hasn't bought. */
const UNBOUGHT_COURSE_ID = 2043
const NEXT_COURSE_TITLE = '咳嗽拖了两周，要不要紧'
const COLUMN_PRICE = '¥129'

test('video and audio never play at the same time, and the app does not report that they played for a few seconds', async ({
  startApp,
  server,
}) => {
  const page = await startApp({ path: getCoursePath(FREE_COURSE_ID), user: 'learner' })
  await tap(page, '播放音频')
  await expect(page.getByText('00:01/')).toBeVisible()
  await tap(page, '播放视频')
  // The audio has stopped, so its button offers to play it again.
  await expect(getButton(page, '播放音频')).toBeVisible()
  await expect.poll(() => getVideoTime(page)).toBeGreaterThan(0)

  await tap(page, '播放音频')
  await expect.poll(() => isVideoPaused(page)).toBe(true)
  // The app only reports a video that the user has watched for a minute.
  expect(getSentFields(server, 'course/complete')).toEqual([])
})

test('a popup hides and pauses the video, which stays at its position', async ({ startApp }) => {
  const page = await startApp({ path: getCoursePath(FREE_COURSE_ID), user: 'learner' })
  const video = getVideo(page)
  await tap(page, '播放视频')
  await expect.poll(() => getVideoTime(page)).toBeGreaterThan(0)

  await tap(page, '立即加入') // Opens the QR code of the study group.
  await expect(video).toBeHidden()
  expect(await isVideoPaused(page)).toBe(true)
  const pausedAt = await getVideoTime(page)
  await tapInPopup(page, '关闭')
  await expect(video).toBeVisible()
  expect(await getVideoTime(page)).toBe(pausedAt)
})

test('the video file plays if the stream cannot be loaded', async ({ startApp, server }) => {
  const course = { courseId: 1, columnId: 11, writerId: 1, shelves: true, courseTitle: '春天' }
  const videoAddress = `${server.url}/media/goodnight.webm`
  const videoM3u8Url = `${server.url}/media/none.mp4` // There is no such file.
  server.overrideNextResponse('getCourseDetail', { data: { ...course, videoAddress, videoM3u8Url } })
  const page = await startApp({ path: getCoursePath(1), user: 'learner' })
  await tap(page, '播放视频')
  await expect.poll(() => getVideoTime(page)).toBeGreaterThan(0)
})

test('after the sample of a course, the user is offered the column of the teacher', async ({ startApp }) => {
  const page = await startApp({ path: getCoursePath(UNBOUGHT_COURSE_ID), user: 'learner' })
  await tap(page, '播放音频')
  const slider = page.getByRole('slider', { name: '音频播放进度' })
  await expect(slider).toBeEnabled()
  await slider.fill('100') // Moves to the end of the sample.
  await expect(page.getByRole('heading', { name: '购买课程学习完整内容' })).toBeVisible()
  // The player has already gone on to the next lesson, but is paused.
  const player = page.getByLabel('正在收听')
  await expect(player.getByText(NEXT_COURSE_TITLE)).toBeVisible()
  await expect(player.locator('[aria-label=播放]')).toBeVisible()

  await tap(page, '立即购买')
  await expect(page.getByText('立即支付')).toBeVisible()
  await expect(page.getByText(COLUMN_PRICE).last()).toBeVisible()
})
