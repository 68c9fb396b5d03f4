import { createApiClient } from '../support/apiClient.ts'
import { expect, test } from '../support/app.ts'
import { getArticle, getButton, getSentFields, getTopPage, tap } from '../support/pageActions.ts'
import { getVideo, getVideoTime, scrollToMessages } from './lessonPages.ts'

/** Articles, videos and rankings. */

test('the user listens to an article, writes a message, and makes a poster of the message', async ({
  startApp,
  server,
}) => {
  test.slow()
  const message = '孩子发烧的那一晚，我照着文章先看他的精神，再记下体温。'.repeat(4)
  const page = await startApp({
    path: '/pages/home/imageAndTextDetails/ImageAndTextDetails?articleId=4001',
    user: 'learner',
  })
  await tap(page, '播放音频')
  await expect(page.getByLabel('正在收听').getByText('发烧了，先看精神再看度数')).toBeVisible()
  await tap(page, '关闭播放器')
  await tap(page, '写留言')
  await page.getByPlaceholder('不能低于100字').fill(message)
  await tap(page, '提交')
  await expect(page).toHaveURL(/ImageAndTextDetails/)
  expect(getSentFields(server, 'submitLesson')).toMatchObject([{ pkId: '4001', type: 'article' }])

  await scrollToMessages(page, '用户留言')
  const ownMessage = getArticle(page, '孩子发烧的那一晚').last()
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
  await page.getByText('豆豆说盘子的蓝边也算').scrollIntoViewIfNeeded()
  await expect(video).toBeInViewport({ ratio: 0.99 })

  await tap(page, '写留言')
  await expect(page.getByPlaceholder('不能低于100字')).toBeVisible()
  const timeBelowPage = await page.locator('video').evaluate((element: HTMLVideoElement) => element.currentTime)
  await tap(page, '返回')
  // The page loads the video again when the user returns.
  await expect.poll(() => getSentFields(server, 'getVideoDetail')).toHaveLength(2)
  await expect(video).toBeVisible()
  expect(await getVideoTime(page)).toBe(timeBelowPage)
  expect(getSentFields(server, 'addPlayCounts')).toHaveLength(1)
})

test('the player goes through a ranking in the order of the list', async ({ startApp, server }) => {
  const page = await startApp({ path: '/pages/home/MonthlyFocusDetail/MonthlyFocusDetail?type=audio', user: 'learner' })
  const AUDIO_RANKING = 3
  const { mainRankVOList } = await createApiClient('learner', server.db)('getMainRankList', { rankType: AUDIO_RANKING })
  const [first, second] = mainRankVOList!
  await tap(page, `播放${first.title}`)
  await expect(getButton(page, `暂停${first.title}`)).toBeVisible()
  await tap(page, '下一篇')
  await expect(getButton(page, `暂停${second.title}`)).toBeVisible()
  await expect(getButton(page, `播放${first.title}`)).toBeVisible()

  await page.getByRole('listitem').first().getByText('人学习').click()
  await expect(page).toHaveURL(new RegExp(`audioId=${first.id}&order=desc`))
})
