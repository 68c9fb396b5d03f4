import { getHomePage } from '../../server/database/home/homePage.ts'
import { createApiClient } from '../support/apiClient.ts'
import { expect, test } from '../support/app.ts'
import { getArticle, getTopPage, tap, tapAnywhere } from '../support/pageActions.ts'

/** What users write elsewhere in the app also appears in the learning circle, and in its messages. */

const CIRCLE_PAGE = '/pages/circle/Circle'
const PHOTO = '/static/square/milk-1.png'

test.use({ contextOptions: { reducedMotion: 'reduce' } })

test('a user gets a message about a reply to their comment on a short video, which opens the comment', async ({
  startApp,
  server,
}) => {
  test.slow()
  const VIDEO_ID = 7002
  const VIDEO_TITLE = '十分钟端上桌的早餐'
  const SENTENCE = '今天早上照着做了一遍，孩子自己打鸡蛋，吃得比平时都香。'
  const REPLY = '明天我也试试'
  const page = await startApp({
    path: '/pages/home/swiperVideoList/SwiperVideoList',
    user: 'newUser',
    localStorage: { skip_videoList_videoId: VIDEO_ID },
  })
  const currentVideo = getTopPage(page).locator('.pager article:not([inert])')
  await currentVideo.getByRole('button', { name: /^评论/ }).click()
  await tapAnywhere(page, '说点什么吧~')
  await page.getByRole('textbox', { name: '评论内容' }).fill(SENTENCE.repeat(4))
  await tapAnywhere(page, '发布')
  await expect(page.getByText('2条评论')).toBeVisible()

  const callApi = createApiClient('learner', server.db)
  const { shortVideoCommentList } = await callApi('shortVideoCommentList', { videoId: VIDEO_ID, sortType: 3 })
  await callApi('postComment', { postId: shortVideoCommentList![0].commentId, content: REPLY })

  getHomePage(server.db).popups.length = 0 // Otherwise a popup covers the home tab.
  await startApp({ path: '/pages/index/Index', user: 'newUser' })
  await tap(page, '消息，1条未读')
  await expect(getArticle(page, REPLY)).toContainText('视频')
  await getArticle(page, REPLY).getByRole('button').click()
  const firstComment = page.getByRole('dialog', { name: '评论' }).getByRole('article').first()
  await expect(firstComment).toContainText(new RegExp(`${SENTENCE}.*${REPLY}`, 's'))
  await expect(currentVideo).toContainText(VIDEO_TITLE)
})

test('check-ins, dishes and self-checks appear in the circle, with a card that links to their page', async ({
  startApp,
  server,
}) => {
  test.slow()
  const callApi = createApiClient('main', server.db)
  await callApi('submitPlan', { planId: 2, state: 1, content: '沙漏走完了', image: PHOTO })
  await callApi('publishWorks', { content: '南瓜小米粥', imgList: PHOTO })
  await callApi('selfCheckLearningCircle', { id: 5004, type: 1, content: '这个月不头疼了' })

  const page = await startApp({ path: CIRCLE_PAGE, user: 'main' })
  const posts = [
    { content: '这个月不头疼了', card: '健康自检表', url: /CheckIntro.*id=1/, pageText: '健康自检表' },
    { content: '南瓜小米粥', card: '饮食', url: /DietHome/, pageText: '我的作品' },
    { content: '沙漏走完了', card: '早晚刷牙', url: /SmallTarget.*pageType=2/, pageText: '早晚刷牙' },
  ]
  for (const { content, card, url, pageText } of posts) {
    await getArticle(page, content).getByRole('button', { name: card, exact: true }).click()
    await expect(page).toHaveURL(url)
    await expect(getTopPage(page)).toContainText(pageText)
    await tap(page, '返回')
  }
})

test('a dish that the user deletes in the circle also disappears from the diet diary', async ({ startApp, server }) => {
  const DISH = '南瓜小米粥'
  const callApi = createApiClient('main', server.db)
  await callApi('publishWorks', { content: DISH, imgList: PHOTO })
  const page = await startApp({ path: CIRCLE_PAGE, user: 'main' })
  await getArticle(page, DISH).getByText(DISH).click()
  await tap(page, '删除')
  await tapAnywhere(page, '确认')
  await expect(page).toHaveURL(new RegExp(CIRCLE_PAGE))
  await expect(getTopPage(page).getByRole('article').first()).toBeVisible()
  await expect(getArticle(page, DISH)).toHaveCount(0)
  expect((await callApi('foodHomePage')).worksVOList).toEqual([])
})
