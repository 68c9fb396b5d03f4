/** How the list of comments on a post scrolls, and how deleted comments disappear from the app. */

import type { Page } from '@playwright/test'
import type { Database } from '../../server/core/database.ts'
import { getSeedUser, type SeedUserKey } from '../../server/core/users.ts'
import { addComment, addReply } from '../../server/database/circle/comments.ts'
import { getPost } from '../../server/database/circle/posts.ts'
import { expect, test, WITHOUT_ANIMATIONS, type StartOptions } from '../support/app.ts'
import { expectText, getArticle, getButton, getTopPage, tap, tapOnScreen, tapBack } from '../support/pageActions.ts'
import { sendComment } from './commentActions.ts'
import { SLEEP_POST_ID, SLEEP_POST_PATH } from './seedPosts.ts'

test.use(WITHOUT_ANIMATIONS)

/** Adds comments with the texts 第0条, 第1条 and so on. */
function addComments(db: Database, user: SeedUserKey, count: number) {
  const post = getPost(db, SLEEP_POST_ID)
  const { userId } = getSeedUser(db, user)
  for (let index = 0; index < count; index++) addComment(db, post, { userId, content: `第${index}条` })
}

/** One of the comments that `openLongList` adds. The list loads 20 comments at a time, so this one is on page 4. */
const COMMENT_ON_PAGE_4 = '第65条'

/** Opens a post with 70 more comments, and scrolls down to `COMMENT_ON_PAGE_4`. */
async function openLongList(startApp: (options: StartOptions) => Promise<Page>, db: Database) {
  addComments(db, 'customer', 70)
  const page = await startApp({ path: SLEEP_POST_PATH, user: 'customer' })

  const comment = getArticle(page, COMMENT_ON_PAGE_4)
  // Scrolls to the end again and again, until the page with the comment has loaded.
  await expect(async () => {
    await getTopPage(page).getByRole('article').last().scrollIntoViewIfNeeded()
    await expect(comment).toBeAttached({ timeout: 200 })
  }).toPass()
  await comment.scrollIntoViewIfNeeded()
  return { page, comment }
}

test('a new comment is visible immediately, even if the list is long', async ({ startApp, server }) => {
  addComments(server.db, 'teamLeader', 50)
  const page = await startApp({ path: SLEEP_POST_PATH, user: 'main' })
  await tap(page, '说点什么吧~')
  await sendComment(page, '我也来坐坐')
  await expect(getArticle(page, '我也来坐坐')).toBeInViewport()
})

test('the list keeps its scroll position when the user returns from another page', async ({ startApp, server }) => {
  const { page, comment } = await openLongList(startApp, server.db)
  const getPosition = async () => (await comment.boundingBox())!.y
  const positionBefore = await getPosition()

  // When the user returns, the list reloads all its pages.
  const reloadOfPage4 = page.waitForResponse((response) => {
    const sentFields = response.request().postData() ?? ''
    return response.url().includes('postDetails') && sentFields.includes('currentPage=4')
  })
  await comment.getByRole('button', { name: /的主页/ }).click()
  await expectText(page, '学号')
  await tapBack(page)
  await reloadOfPage4
  await expect(async () => {
    const distance = Math.abs((await getPosition()) - positionBefore)
    expect(distance).toBeLessThan(5)
  }).toPass()
})

test('a button scrolls a long list back to the top', async ({ startApp, server }) => {
  const { page, comment } = await openLongList(startApp, server.db)
  // The button only shows for a moment after the list has scrolled. If the tap comes too late, this scrolls again.
  await expect(async () => {
    await comment.evaluate((element) => element.closest('.scroller')!.scrollBy(0, -50))
    await getButton(page, '回到顶部').click({ timeout: 1000 })
  }).toPass()
  const { content } = getPost(server.db, SLEEP_POST_ID)
  await expect(getArticle(page, content)).toBeInViewport()
})

test('a new comment is not covered by the comment bar', async ({ startApp }) => {
  const page = await startApp({ path: SLEEP_POST_PATH, user: 'customer' })
  const firstCommentBox = (await getTopPage(page).getByRole('listitem').first().boundingBox())!
  // Leaves only 40 pixels for the comments, which the bar covers. So a new comment is hidden unless the list scrolls.
  await page.setViewportSize({ width: 375, height: Math.round(firstCommentBox.y) + 40 })
  await tap(page, '说点什么吧~')
  await sendComment(page, '我也来坐坐')

  await expect(async () => {
    const newCommentBox = (await getTopPage(page).getByText('我也来坐坐').boundingBox())!
    const barBox = (await getButton(page, '说点什么吧~').boundingBox())!
    expect(newCommentBox.y + newCommentBox.height).toBeLessThan(barBox.y)
  }).toPass()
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
    await tapOnScreen(page, '确认')
    await expect(getArticle(page, text)).toHaveCount(0)
  }

  await test.step('on the page of the post', async () => {
    await postCard.getByRole('button', { name: /^评论/ }).click()
    await deleteComment('第二句')
  })
  await test.step('on the page of the comment', async () => {
    await tap(page, /同感/) // A tap on the reply opens the page of the comment.
    await deleteComment('第一句')
  })
  // The page of the comment has closed by itself, so this leaves the page of the post.
  await tapBack(page)
  await expect(postCard).toBeVisible()
  await expect(postCard).not.toContainText(/第.句/)
})
