import type { Locator, Page } from '@playwright/test'
import { getSeedUser } from '../../server/core/users.ts'
import { addComment, addReply, getPost } from '../../server/database/circle/posts.ts'
import { expect, test } from '../support/app.ts'
import { expectText, getArticle, getButton, getTopPage, tap, tapAnywhere, tapBack } from '../support/pageActions.ts'
import { sendComment } from './pageActions.ts'
import { SLEEP_POST_ID, SLEEP_POST_PATH } from './seedPosts.ts'

/** The comments on a post, and where the page scrolls. */

test.use({ contextOptions: { reducedMotion: 'reduce' } })

test('a new comment is visible at once, even if the list is long', async ({ startApp, server }) => {
  const post = getPost(server.db, SLEEP_POST_ID)
  const authors = (['main', 'teamLeader'] as const).map((key) => getSeedUser(server.db, key))
  for (let index = 0; index < 50; index++) {
    addComment(server.db, post, { userId: authors[index % 2].userId, content: `第${index}条` })
  }
  const page = await startApp({ path: SLEEP_POST_PATH, user: 'main' })
  await tap(page, '说点什么吧~')
  await sendComment(page, '我也来坐坐')
  await expect(getArticle(page, '我也来坐坐')).toBeInViewport()
})

test('a long list keeps its scroll position when the user returns from another page, and can scroll back to the top', async ({
  startApp,
  server,
}) => {
  const post = getPost(server.db, SLEEP_POST_ID)
  const { userId } = getSeedUser(server.db, 'customer')
  for (let index = 0; index < 70; index++) addComment(server.db, post, { userId, content: `第${index}条` })
  const page = await startApp({ path: SLEEP_POST_PATH, user: 'customer' })

  const comment = getArticle(page, '第65条')
  await expect(async () => {
    await getTopPage(page).getByRole('article').last().scrollIntoViewIfNeeded()
    await expect(comment).toBeAttached({ timeout: 200 })
  }).toPass()
  await comment.scrollIntoViewIfNeeded()
  const getPosition = async () => (await comment.boundingBox())!.y
  const positionBefore = await getPosition()

  // When the user returns, the list reloads all its pages. The comment is on the fourth.
  const isLastReload = (url: string, postData: string | null) =>
    url.includes('postDetails') && postData!.includes('currentPage=4')
  const lastReload = page.waitForResponse((response) => isLastReload(response.url(), response.request().postData()))
  await comment.getByRole('button', { name: /的主页/ }).click()
  await expectText(page, '学号')
  await tapBack(page)
  await lastReload
  await expect(async () => expect(await getPosition()).toBeCloseTo(positionBefore, -1)).toPass()

  await expect(async () => {
    await comment.evaluate((element) => element.closest('.scroller')!.scrollBy(0, -50))
    // The button disappears again a while after the list has stopped scrolling.
    await getButton(page, '回到顶部').click({ timeout: 1000 })
  }).toPass()
  await expect(getArticle(page, post.content)).toBeInViewport()
})

test('a new comment is not covered by the comment bar', async ({ startApp }) => {
  const page = await startApp({ path: SLEEP_POST_PATH, user: 'customer' })
  // Leaves hardly any room for comments.
  const firstComment = (await getTopPage(page).getByRole('listitem').first().boundingBox())!
  await page.setViewportSize({ width: 375, height: Math.round(firstComment.y) + 40 })
  await tap(page, '说点什么吧~')
  await sendComment(page, '我也来坐坐')

  await expect(async () => {
    const comment = (await getTopPage(page).getByText('我也来坐坐').boundingBox())!
    const bar = (await getButton(page, '说点什么吧~').boundingBox())!
    expect(comment.y + comment.height).toBeLessThan(bar.y)
  }).toPass({ timeout: 7000 })
})

test('deleted comments disappear from the feed, whichever page they were deleted on', async ({ startApp, server }) => {
  const post = getPost(server.db, SLEEP_POST_ID)
  const { userId } = getSeedUser(server.db, 'customer')
  const answeredComment = addComment(server.db, post, { userId, content: '第一句' })
  addComment(server.db, post, { userId, content: '第二句' })
  addReply(server.db, answeredComment, { userId: getSeedUser(server.db, 'learner').userId, content: '同感' })

  const page = await startApp({ path: '/pages/circle/Circle', user: 'customer' })
  const postCard = getArticle(page, post.content)
  await expect(postCard).toContainText(/第一句.*第二句/)
  async function deleteComment(text: string) {
    await getArticle(page, text).getByRole('button', { name: '删除' }).click()
    await tapAnywhere(page, '确认')
    await expect(getArticle(page, text)).toHaveCount(0)
  }

  await test.step('on the page of the post', async () => {
    await postCard.getByRole('button', { name: /^评论/ }).click()
    await deleteComment('第二句')
  })
  await test.step('on the page of the comment', async () => {
    await tap(page, /同感/)
    await deleteComment('第一句')
  })
  await tap(page, '返回')
  await expect(postCard).toBeVisible()
  await expect(postCard).not.toContainText(/第.句/)
})

test.describe('the keyboard does not cover', () => {
  /** The height that the keyboard leaves for the page. */
  const VISIBLE_HEIGHT = 480

  /** Simulates the keyboard, and expects that an element moves up to the part of the page that is still visible. */
  async function expectAboveKeyboard(page: Page, element: Locator) {
    await expect(element).toBeVisible()
    await expect(async () => {
      await page.evaluate((height) => {
        Object.defineProperty(visualViewport, 'height', { value: height, configurable: true })
        visualViewport!.dispatchEvent(new Event('resize'))
      }, VISIBLE_HEIGHT)
      const { y, height } = (await element.boundingBox())!
      expect(y + height).toBeLessThanOrEqual(VISIBLE_HEIGHT)
    }).toPass({ timeout: 7000 })
  }

  test('the sheet for comments', async ({ startApp }) => {
    const page = await startApp({ path: SLEEP_POST_PATH, user: 'customer' })
    await tap(page, '说点什么吧~')
    await expectAboveKeyboard(page, page.getByLabel('评论内容'))
  })

  test('the buttons of the page for messages about a lesson', async ({ startApp }) => {
    const page = await startApp({ path: '/pages/home/replyMessage/replyMessage?id=2001&type=course', user: 'main' })
    await expectAboveKeyboard(page, getButton(page, '提交'))
  })
})
