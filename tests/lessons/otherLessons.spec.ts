/** Tests the pages of articles and videos, and the rankings. Courses and training camps have files of their own. */

import { createApiClient } from '../support/apiClient.ts'
import { expect, test } from '../support/app.ts'
import { getArticle, getButton, getSentFields, getTopPage, tap } from '../support/pageActions.ts'
import { getVideo, getVideoTime, scrollToMessages } from './lessonPages.ts'

const ARTICLE_ID = 4001
const ARTICLE_PATH = `/pages/home/imageAndTextDetails/ImageAndTextDetails?articleId=${ARTICLE_ID}`
const ARTICLE_TITLE = '发烧了，先看精神再看度数'

test('the user listens to an article', async ({ startApp }) => {
  const page = await startApp({ path: ARTICLE_PATH, user: 'learner' })
  await tap(page, '播放音频')
  await expect(page.getByLabel('正在收听').getByText(ARTICLE_TITLE)).toBeVisible()
})

test('the user writes a message about an article, and makes a poster of it', async ({ startApp, server }) => {
  test.slow()
  const sentence = '孩子发烧的那一晚，我照着文章先看他的精神，再记下体温。'
  const message = sentence.repeat(4) // A message needs 100 characters.
  const page = await startApp({ path: ARTICLE_PATH, user: 'learner' })
  await tap(page, '写留言')
  await page.getByPlaceholder('不能低于100字').fill(message)
  await tap(page, '提交')
  await expect(page).toHaveURL(/ImageAndTextDetails/)
  expect(getSentFields(server, 'submitLesson')).toMatchObject([{ pkId: String(ARTICLE_ID), type: 'article' }])

  await scrollToMessages(page, '用户留言')
  // The first match is the article of the lesson, which contains the message.
  const ownMessage = getArticle(page, sentence).last()
  await ownMessage.getByRole('button', { name: /^分享/ }).click()
  await tap(page, '生成图片')
  await expect(getTopPage(page)).toContainText('长按二维码，打开原文')
  await expect(getTopPage(page)).toContainText(message)
})

test('a video stays at the top while the user scrolls, and keeps its position below another page', async ({
  startApp,
  server,
}) => {
  const page = await startApp({ path: '/pages/home/videodDetail/videodDetail?videoId=6002', user: 'learner' })
  const video = getVideo(page)
  await tap(page, '播放视频')
  await expect.poll(() => getVideoTime(page)).toBeGreaterThan(1)
  const MESSAGE_BELOW_VIDEO = '豆豆说盘子的蓝边也算'
  await page.getByText(MESSAGE_BELOW_VIDEO).scrollIntoViewIfNeeded()
  await expect(video).toBeInViewport({ ratio: 0.99 })

  await tap(page, '写留言')
  await expect(page.getByPlaceholder('不能低于100字')).toBeVisible()
  // `getVideoTime` only finds videos on the top page, which is now the page for writing.
  const pausedAt = await page.locator('video').evaluate((element: HTMLVideoElement) => element.currentTime)
  const reloadedVideo = page.waitForResponse(/getVideoDetail/)
  await tap(page, '返回')
  // The page loads the video again when the user returns. This must not change the position.
  await reloadedVideo
  await expect(video).toBeVisible()
  expect(await getVideoTime(page)).toBe(pausedAt)
  // The app has counted the play once, when the video started.
  expect(getSentFields(server, 'addPlayCounts')).toHaveLength(1)
})

test('the player goes through a ranking in its order, and a tap on a row opens the lesson', async ({
  startApp,
  server,
}) => {
  const page = await startApp({ path: '/pages/home/MonthlyFocusDetail/MonthlyFocusDetail?type=audio', user: 'learner' })
  const AUDIO_RANKING = 3
  const callApi = createApiClient('learner', server.db)
  const { mainRankVOList } = await callApi('getMainRankList', { rankType: AUDIO_RANKING })
  const [firstAudio, secondAudio] = mainRankVOList!
  await tap(page, `播放${firstAudio.title}`)
  await expect(getButton(page, `暂停${firstAudio.title}`)).toBeVisible()
  await tap(page, '下一篇')
  await expect(getButton(page, `暂停${secondAudio.title}`)).toBeVisible()
  await expect(getButton(page, `播放${firstAudio.title}`)).toBeVisible()

  // A tap next to the play button opens the lesson, with the order of the list.
  await page.getByRole('listitem').first().getByText('人学习').click()
  await expect(page).toHaveURL(new RegExp(`audioId=${firstAudio.id}&order=desc`))
})
