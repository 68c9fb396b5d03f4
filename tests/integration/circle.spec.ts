/**
 * What users write elsewhere in the app also appears in the learning circle, and replies to it appear in the circle's
 * list of messages.
 */

import { CHECK_CATEGORY } from '../../src/apis/records/selfCheck.ts'
import { CIRCLE_POSTING } from '../../src/apis/records/plans.ts'
import { COMMENT_SORT } from '../../src/apis/records/videos.ts'
import { getHomePage } from '../../server/database/home/homePage.ts'
import { MAIN_FORM_ID } from '../../server/database/selfCheck/forms.ts'
import { PHOTO_PLAN_ID } from '../plans/seedPlans.ts'
import { LATEST_CHECK_ID } from '../selfCheck/seedData.ts'
import { createApiClient } from '../support/apiClient.ts'
import { expect, test, WITHOUT_ANIMATIONS } from '../support/app.ts'
import { getArticle, getTopPage, tap, tapOnScreen } from '../support/pageActions.ts'

const CIRCLE_PAGE = '/pages/circle/Circle'
const PHOTO = '/static/square/milk-1.png'
const DISH = '南瓜小米粥'
const CHECK_IN = '沙漏走完了'
const SELF_CHECK = '这个月不头疼了'

/** A short video with one comment. */
const VIDEO = { id: 7002, title: '十分钟端上桌的早餐' }

/** The name of the plan `PHOTO_PLAN_ID`. */
const PLAN_NAME = '早晚刷牙'

test.use(WITHOUT_ANIMATIONS)

test('the message about a reply to a comment on a short video opens that comment', async ({ startApp, server }) => {
  test.slow()
  const sentence = '今天早上照着做了一遍，孩子自己打鸡蛋，吃得比平时都香。'
  const reply = '明天我也试试'
  const page = await startApp({
    path: '/pages/home/swiperVideoList/SwiperVideoList',
    user: 'newUser',
    localStorage: { skip_videoList_videoId: VIDEO.id }, // The page starts with this video.
  })
  // Inert articles are left out, so this follows whichever video is active. The locator is
  // evaluated anew at each use, and therefore still works after the app has started again.
  const currentVideo = getTopPage(page).locator('.pager article:not([inert])')
  await test.step('a user comments on a video', async () => {
    await currentVideo.getByRole('button', { name: /^评论/ }).click()
    await tapOnScreen(page, '说点什么吧~')
    // The sentence has 27 characters, so four copies make 108. Three would only make 81, which is
    // too short.
    await page.getByRole('textbox', { name: '评论内容' }).fill(sentence.repeat(4)) // at least 100 characters
    await tapOnScreen(page, '发布')
    await expect(page.getByText('2条评论')).toBeVisible() // There was one before.
  })

  await test.step('another user replies', async () => {
    const callApiAsOtherUser = createApiClient('learner', server.db)
    // Sorting by newest first puts the comment from the previous step at index 0, ahead of the one
    // that the video had before. Its `commentId` then serves as the `postId` of the reply.
    const { shortVideoCommentList } = await callApiAsOtherUser('shortVideoCommentList', {
      videoId: VIDEO.id,
      sortType: COMMENT_SORT.NEWEST_FIRST,
    })
    // The server stores comments on short videos as posts of the circle.
    await callApiAsOtherUser('postComment', { postId: shortVideoCommentList![0].commentId, content: reply })
  })

  await test.step('the message about the reply opens the comment', async () => {
    // Setting the length empties the array in place, so the server's own data changes. This has to
    // happen before the app starts again and loads the home tab.
    getHomePage(server.db).popups.length = 0 // A popup would cover the home tab.
    await startApp({ path: '/pages/index/Index', user: 'newUser' }) // starts the app again in the same browser page
    await tap(page, '消息，1条未读')
    await expect(getArticle(page, reply)).toContainText('视频')
    await getArticle(page, reply).getByRole('button').click()
    const firstComment = page.getByRole('dialog', { name: '评论' }).getByRole('article').first()
    // The sentence matches the last of its four copies, and the reply must come after it. The `s`
    // flag lets `.*` run across line breaks between the two.
    await expect(firstComment).toContainText(new RegExp(`${sentence}.*${reply}`, 's'))
    // The dialog alone would not show which video lies behind it, so the title is checked too.
    await expect(currentVideo).toContainText(VIDEO.title)
  })
})

test('check-ins, dishes and self-checks appear in the circle, with a card that links to their page', async ({
  startApp,
  server,
}) => {
  test.slow()
  const callApi = createApiClient('main', server.db)
  // Creates the three posts through the API, as the same user who then opens the circle. The test
  // is about the cards, not about the forms for writing.
  await callApi('submitPlan', {
    planId: PHOTO_PLAN_ID,
    state: CIRCLE_POSTING.POSTED_TO_CIRCLE,
    content: CHECK_IN,
    image: PHOTO,
  })
  await callApi('publishWorks', { content: DISH, imgList: PHOTO })
  await callApi('selfCheckLearningCircle', {
    id: LATEST_CHECK_ID,
    type: CHECK_CATEGORY.SYMPTOMS,
    content: SELF_CHECK,
  })

  const page = await startApp({ path: CIRCLE_PAGE, user: 'main' })
  // `content` finds the post and `card` the button in it; `url` and `pageText` identify the page
  // that the button opens. The `\\b` ends the id: if the form's id were 1, `id=12` would not
  // match.
  const posts = [
    {
      content: SELF_CHECK,
      card: '健康自检表',
      url: new RegExp(`CheckIntro.*id=${MAIN_FORM_ID}\\b`),
      pageText: '健康自检表',
    },
    { content: DISH, card: '饮食', url: /DietHome/, pageText: '我的作品' },
    { content: CHECK_IN, card: PLAN_NAME, url: /SmallTarget.*pageType=2/, pageText: PLAN_NAME },
  ]
  for (const { content, card, url, pageText } of posts) {
    // Without `exact`, a name such as "饮食" would also match longer button names that contain it.
    await getArticle(page, content).getByRole('button', { name: card, exact: true }).click()
    await expect(page).toHaveURL(url)
    await expect(getTopPage(page)).toContainText(pageText)
    // The next round looks for its post in the circle, so each round has to end there.
    await tap(page, '返回')
  }
})

test('a dish that the user deletes in the circle also disappears from the diet diary', async ({ startApp, server }) => {
  const callApi = createApiClient('main', server.db)
  await callApi('publishWorks', { content: DISH, imgList: PHOTO })
  const page = await startApp({ path: CIRCLE_PAGE, user: 'main' })
  await getArticle(page, DISH).getByText(DISH).click()
  await tap(page, '删除')
  await tapOnScreen(page, '确认')
  await expect(page).toHaveURL(new RegExp(CIRCLE_PAGE))
  // A list that is still loading has no articles, and the check for zero dishes would pass at
  // once. Waiting for another post rules that out, so the circle must hold at least one besides
  // the dish.
  await expect(getTopPage(page).getByRole('article').first(), 'the list has loaded').toBeVisible()
  await expect(getArticle(page, DISH)).toHaveCount(0)
  // An empty list is only right because the deleted dish was the user's only one. A dish in the
  // seed data of `main` would break this.
  expect((await callApi('foodHomePage')).worksVOList).toEqual([])
})
