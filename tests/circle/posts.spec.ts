/** Publishing, moderating and deleting posts, and the messages about them. */

import { getSeedUser } from '../../server/core/users.ts'
import { FORUM } from '../../server/database/circle/forums.ts'
import { hidePost, publishPost } from '../../server/database/circle/posts.ts'
import { createPhoto, pickFromAlbum } from '../support/album.ts'
import { expect, test, WITHOUT_ANIMATIONS } from '../support/app.ts'
import { removePopupPictures } from '../support/homePopups.ts'
import { getArticle, getButton, getTopPage, tap, tapOnScreen, tapBack } from '../support/pageActions.ts'
import { ALBUM_ALLOWED } from '../support/pictures.ts'
import { sendComment } from './commentActions.ts'

test.use(WITHOUT_ANIMATIONS)

const CIRCLE_PATH = '/pages/circle/Circle'

// The steps build on each other: the comment needs the post, the author's message needs the
// comment, and the last message needs the reply. `server` keeps the data while the app is opened
// as another user.
test('a user publishes a post with pictures, another one comments, and both get messages', async ({
  startApp,
  server,
}) => {
  // Triples the time limit, as the test starts the app four times.
  test.slow()
  const POST_TEXT = '第一次自己扎辫子'
  const COMMENT_TEXT = '编得真好看'
  const REPLY_TEXT = '练了一个月'
  // The names that other users see.
  const AUTHOR = { user: 'customer', nickname: '暖暖' } as const
  // The user is a key of the seed data, and the nickname is what the pages show. The checks need
  // the nickname, the start of the app needs the key.
  const READER = { user: 'learner', nickname: '山间清风' } as const
  const page = await startApp({ path: CIRCLE_PATH, user: AUTHOR.user, localStorage: ALBUM_ALLOWED })

  await test.step('publish a post with two pictures, which needs a forum', async () => {
    await tap(page, '发帖')
    await page.getByLabel('正文').fill(POST_TEXT)
    await tap(page, '添加图片')
    await pickFromAlbum(page, [createPhoto('a'), createPhoto('b')])
    // Waiting for the second picture makes sure that both have been added before the button is
    // checked.
    await expect(getButton(page, '查看图片2')).toBeVisible()
    // Text and pictures are there by now, so the missing forum is what keeps the button disabled.
    await expect(getButton(page, '发布')).toBeDisabled()
    await tap(page, '选择要发布的版块')
    await tap(page, /育儿日常/)
    await tap(page, '发布')
    await expect(getArticle(page, POST_TEXT)).toContainText('育儿日常')
  })

  await test.step('comment on the post, and correct forbidden words', async () => {
    await startApp({ path: CIRCLE_PATH, user: READER.user }) // Opens the app again in the same `page`.
    await getArticle(page, POST_TEXT).getByText(POST_TEXT).click()
    const secondPicture = getTopPage(page).getByAltText('查看图片2')
    // An image that has not loaded, or that is broken, has a natural width of 0. Being visible
    // would not be enough to show that the picture arrived.
    await expect(secondPicture, 'the picture has loaded').not.toHaveJSProperty('naturalWidth', 0)

    // The server rejects 加微信 ("add me on WeChat"), and the app offers to correct the text.
    const FORBIDDEN_TEXT = '手真巧，加微信'
    await tap(page, '说点什么吧~')
    await page.getByLabel('评论内容').fill(FORBIDDEN_TEXT)
    await tap(page, '发送')
    await tap(page, /点击修改/)
    // The rejected text must still be in the field, so that the user can correct it instead of
    // typing it again.
    await expect(page.getByLabel('评论内容')).toHaveValue(FORBIDDEN_TEXT)
    await sendComment(page, COMMENT_TEXT)
    await expect(getArticle(page, COMMENT_TEXT)).toContainText(READER.nickname)
    await tapBack(page)
    // The count is 1, not 2: the rejected attempt has not been counted as a comment.
    await expect(getArticle(page, POST_TEXT).getByRole('button', { name: '评论 1' })).toBeVisible()
  })

  await test.step('the author finds the comment among the messages, and replies', async () => {
    removePopupPictures(server)
    await startApp({ path: '/pages/index/Index', user: AUTHOR.user })
    await tap(page, /消息，\d+条未读/)
    await getArticle(page, COMMENT_TEXT).getByRole('button').click()
    await tap(page, '回复')
    await sendComment(page, REPLY_TEXT)
    // Nickname and reply have to appear together, in this order, which ties the reply to its
    // author.
    await tap(page, new RegExp(`${AUTHOR.nickname}.*${REPLY_TEXT}`))
    await expect(getArticle(page, REPLY_TEXT).getByRole('button', { name: '删除' })).toBeVisible()
  })

  await test.step('the other user gets a message about the reply', async () => {
    await startApp({ path: '/pages/cycle/messageCenter/MessageCenter', user: READER.user })
    await expect(getArticle(page, REPLY_TEXT)).toContainText('回复了你的评论')
  })
})

/**
 * This text has to match a post of the seed data in the sleep forum, because the test does not
 * publish one itself.
 */
const SLEEP_POST_TEXT = '坚持第21天'

test('a moderator features a post on its page, and then hides it', async ({ startApp }) => {
  const page = await startApp({
    path: `/pages/cycle/sectionDetail/SectionDetail?id=${FORUM.SLEEP}`,
    user: 'teacher',
  })
  await getTopPage(page).getByText(SLEEP_POST_TEXT).click()
  // Moderators open the menu with a long press on the author. With a mouse, a right click does the same.
  await getButton(page, '作者的主页').click({ button: 'right' })
  // By default, a name also matches as part of a longer one. `exact` rules out other menu items
  // that merely contain this word.
  await page.getByRole('menuitem', { name: '精选', exact: true }).click()
  // The mark stands directly before the text, so the expected string joins the two.
  await expect(getArticle(page, SLEEP_POST_TEXT)).toContainText(`精选${SLEEP_POST_TEXT}`)
  await getButton(page, '屏蔽').first().click()
  await tapOnScreen(page, '确认')
  // After hiding the post, the app has to leave the post's page and return to the list. Only there
  // does the next check, for no such article, mean anything.
  await expect(page).toHaveURL(/SectionDetail/)
  await expect(getArticle(page, SLEEP_POST_TEXT)).toHaveCount(0)
})

test('homework only disappears from the list once the server has deleted it', async ({
  startApp,
  server,
  getToasts,
}) => {
  const { userId } = getSeedUser(server.db, 'main')
  // Both calls change the database directly, before the app starts. The list therefore shows
  // homework that the server will refuse to delete.
  const hiddenHomework = publishPost(server.db, { userId, forumId: FORUM.HOMEWORK, content: '被屏蔽的作业' })
  hidePost(hiddenHomework)
  const page = await startApp({ path: '/pages/profile/taskManager/TaskManager', user: 'main' })
  // Deletes through the page, including the confirmation, and then polls for the toast, which
  // appears only after the server has answered. The checks after a call can thus rely on the
  // answer having been handled.
  async function deleteHomework(text: string, expectedToast: string) {
    await getArticle(page, text).getByRole('button', { name: '删除' }).click()
    await tapOnScreen(page, '确认')
    await expect.poll(getToasts).toContain(expectedToast)
  }

  await deleteHomework(hiddenHomework.content, '该帖子已被删除或无法查看')
  await expect(getArticle(page, hiddenHomework.content)).toBeVisible()
  // The expected toast is already there at this point, so a length of 1 means that no second one
  // has come with it.
  expect(await getToasts(), 'the app does not also report a success').toHaveLength(1)

  const HOMEWORK_TEXT = '八点半关了客厅大灯'
  // The server answers the next request without confirming that it has deleted the post.
  server.overrideNextResponse('deleteCirclePost', { data: {} })
  // An answer without a confirmation counts as a failure. The homework must stay in the list,
  // since the next line needs its delete button again.
  await deleteHomework(HOMEWORK_TEXT, '操作失败，请刷新重试')
  // The override was used up by the first attempt, so this request gets the server's real answer.
  await deleteHomework(HOMEWORK_TEXT, '删除成功')
  await expect(getArticle(page, HOMEWORK_TEXT)).toBeHidden()
})
