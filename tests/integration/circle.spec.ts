import { homePage } from '../../server/database/home/homePage.ts'
import { expect, test } from '../support/app.ts'
import { getArticle, getTopPage, tapAnywhere, tap } from '../support/pageActions.ts'
import { createApiClient } from '../support/apiClient.ts'

test.use({ contextOptions: { reducedMotion: 'reduce' } })

test('a reply under a video rings the writer’s bell, and the message leads back to it', async ({
  startApp,
  server,
}) => {
  test.slow()
  const COMMENT = '今天早上照着做了一遍，孩子自己打鸡蛋，吃得比平时都香。'.repeat(4)
  const page = await startApp({
    path: '/pages/home/swiperVideoList/SwiperVideoList',
    user: 'newUser',
    localStorage: { skip_videoList_videoId: 7002 },
  })
  await getTopPage(page).locator('.pager article:not([inert])').getByRole('button', { name: /^评论/ }).click()
  await tapAnywhere(page, '说点什么吧~')
  await page.getByRole('textbox', { name: '评论内容' }).fill(COMMENT)
  await tapAnywhere(page, '发布')
  await expect(page.getByText('2条评论')).toBeVisible()

  const reader = createApiClient('learner', server.db)
  const { shortVideoCommentList } = await reader('shortVideoCommentList', { videoId: 7002, sortType: 3 })
  await reader('postComment', { postId: shortVideoCommentList![0].commentId, content: '明天我也试试' })

  homePage(server.db).popups.length = 0
  await startApp({ path: '/pages/index/Index', user: 'newUser' })
  await tap(page, '消息，1条未读')
  await expect(getArticle(page, '明天我也试试')).toContainText('视频')
  await getArticle(page, '明天我也试试').getByRole('button').click()
  const first = page.getByRole('dialog', { name: '评论' }).getByRole('article').first()
  await expect(first).toContainText(/今天早上照着做了一遍.*明天我也试试/s)
  await expect(getTopPage(page).locator('.pager article:not([inert])')).toContainText('十分钟端上桌的早餐')
})

test('a check-in, a diet work and a self-check show in the circle, and their cards lead back', async ({
  startApp,
  server,
}) => {
  test.slow()
  const callApi = createApiClient('main', server.db)
  const photo = '/static/square/milk-1.png'
  await callApi('submitPlan', { planId: 2, state: 1, content: '沙漏走完了', image: photo })
  await callApi('publishWorks', { content: '南瓜小米粥', imgList: photo })
  await callApi('selfCheckLearningCircle', { id: 5004, type: 1, content: '这个月不头疼了' })

  const page = await startApp({ path: '/pages/circle/Circle', user: 'main' })
  for (const [words, card, leadsTo] of [
    ['这个月不头疼了', '健康自检表', /CheckIntro.*id=1/],
    ['南瓜小米粥', '饮食', /DietHome/],
    ['沙漏走完了', '早晚刷牙', /SmallTarget.*pageType=2/],
  ] as const) {
    await getArticle(page, words).getByRole('button', { name: card, exact: true }).click()
    await expect(page).toHaveURL(leadsTo)
    await expect(getTopPage(page)).toContainText(card === '饮食' ? '我的作品' : card)
    await tap(page, '返回')
  }

  // Taken back on its own page, the work leaves the circle's list and the diary.
  await getArticle(page, '南瓜小米粥').getByText('南瓜小米粥').click()
  await tap(page, '删除')
  await tapAnywhere(page, '确认')
  await expect(page).toHaveURL(/circle\/Circle/)
  await expect(getArticle(page, '这个月不头疼了')).toBeVisible()
  await expect(getArticle(page, '南瓜小米粥')).toHaveCount(0)
  expect((await callApi('foodHomePage')).worksVOList).toEqual([])
})
