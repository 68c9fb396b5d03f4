/*
 * Takes users through the circle in a browser: posts with pictures, comments and replies,
 * following, moderation, homework and rankings. The tests act through the page, and reach into the
 * mock server's data for what the interface can't set up, such as a second user's session or a
 * hidden post. Overridden responses stand for a server that fails or confirms nothing. The steps
 * of the first test share one page and one database, so each of them needs what the earlier ones
 * have published.
 */
import type { Page } from '@playwright/test'
import type { RunningMockServer } from '../../server/core/mockServer.ts'
import { getSeedUser, toUserInfo, getUsers, type SeedUserKey } from '../../server/core/users.ts'
import { FORUM } from '../../server/database/circle/forums.ts'
import { hidePost, publishPost } from '../../server/database/circle/posts.ts'
import { getHomePage } from '../../server/database/home/homePage.ts'
import { createPhoto, pickFromAlbum } from '../support/album.ts'
import { expect, test } from '../support/app.ts'
import { getArticle, getButton, getTopPage, tap, tapAnywhere } from '../support/pageActions.ts'
import { ALBUM_ALLOWED } from '../support/pictures.ts'
import { sendComment } from './pageActions.ts'

// Asks for reduced motion through the browser's media setting, so that taps and position checks
// have fewer animations to wait for.
test.use({ contextOptions: { reducedMotion: 'reduce' } })

const CIRCLE_PATH = '/pages/circle/Circle'
const getTab = (page: Page, name: string) => page.getByRole('tab', { name })

/** Logs in another user on the same phone, without the login page, and opens the app at a path. */
async function switchUser(page: Page, { db, url }: RunningMockServer, userKey: SeedUserKey, path: string) {
  const user = getSeedUser(db, userKey)
  const token = `second-${user.userId}`
  // The server has to know the token before the app sends it, or the requests would not belong to
  // this user.
  getUsers(db).tokens.set(token, user.userId)
  // The callback runs in the browser and can't see the variables of this function, so the values
  // are passed as an argument. The page must still be on the app's origin, because `localStorage`
  // is separate for each origin.
  await page.evaluate(
    (values) => {
      // Values are stored as JSON, so a plain token is stored with quotes around it: `second-7`
      // becomes `"second-7"`.
      for (const [key, value] of Object.entries(values)) localStorage.setItem(key, JSON.stringify(value))
    },
    { token, 'runtime:token': token, userinfo: toUserInfo(user, url) },
  )
  // Changing just the part after the `#` would leave the running app in place, with the previous
  // user in memory. Leaving for a blank page first makes it start again and read the new values.
  await page.goto('about:blank')
  await page.goto(`${url}/#${path}`)
}

test('a user publishes a post with pictures, another one comments, and both answer from their messages', async ({
  startApp,
  server,
}) => {
  // Four steps with three changes of user need more than the usual time limit, which this triples.
  test.slow()
  const POST_TEXT = '第一次自己扎辫子'
  const page = await startApp({ path: CIRCLE_PATH, user: 'customer', localStorage: ALBUM_ALLOWED })

  await test.step('publish a post with two pictures, which needs a forum', async () => {
    await tap(page, '发帖')
    await page.getByLabel('正文').fill(POST_TEXT)
    await tap(page, '添加图片')
    await pickFromAlbum(page, [createPhoto('a'), createPhoto('b')])
    await expect(getButton(page, '查看图片2')).toBeVisible()
    // The text and both pictures are there, so the missing forum is what still blocks the button.
    await expect(getButton(page, '发布')).toBeDisabled()
    await tap(page, '选择要发布的版块')
    await tap(page, /育儿日常/)
    await tap(page, '发布')
    await expect(getArticle(page, POST_TEXT)).toContainText('育儿日常')
  })

  await test.step('comment on the post, and correct forbidden words', async () => {
    await switchUser(page, server, 'learner', CIRCLE_PATH)
    await getArticle(page, POST_TEXT).getByText(POST_TEXT).click()
    // An image that is loading or broken has a `naturalWidth` of 0. Any other value proves that
    // the picture has reached the server and can be loaded by another user.
    await expect(getTopPage(page).getByAltText('查看图片2')).not.toHaveJSProperty('naturalWidth', 0)
    await tap(page, '说点什么吧~')
    // The second half of this text is forbidden, so the server refuses it, and the app offers to
    // correct it. The rejected text must then still be in the field.
    await page.getByLabel('评论内容').fill('手真巧，加微信')
    await tap(page, '发送')
    await tap(page, /点击修改/)
    await expect(page.getByLabel('评论内容')).toHaveValue('手真巧，加微信')
    await sendComment(page, '手真巧')
    await expect(getArticle(page, '手真巧')).toContainText('山间清风')
    await tap(page, '返回')
    await expect(getArticle(page, POST_TEXT).getByRole('button', { name: '评论 1' })).toBeVisible()
  })

  await test.step('the author finds the comment among the messages, and replies', async () => {
    // Empties the array in place before the app opens the home page, so that no popup from it can
    // cover the button for the messages.
    getHomePage(server.db).popups.length = 0
    await switchUser(page, server, 'customer', '/pages/index/Index')
    // The pattern requires a number of unread messages, so this tap also checks that the comment
    // was counted.
    await tap(page, /消息，\d+条未读/)
    await getArticle(page, '手真巧').getByRole('button').click()
    await tap(page, '回复')
    await sendComment(page, '练了一个月')
    await tap(page, /暖暖.*练了一个月/)
    await expect(getArticle(page, '练了一个月').getByRole('button', { name: '删除' })).toBeVisible()
  })

  await test.step('the other user gets a message about the reply', async () => {
    await switchUser(page, server, 'learner', '/pages/cycle/messageCenter/MessageCenter')
    await expect(getArticle(page, '练了一个月')).toContainText('回复了你的评论')
  })
})

test('a user finds and follows another one, whose posts then appear in the feed of followed users', async ({
  startApp,
}) => {
  const page = await startApp({ path: CIRCLE_PATH, user: 'learner' })
  await getTab(page, '关注').click()
  await expect(page.getByText('暂无关注哦～')).toBeVisible()
  await tap(page, '搜索用户')
  await page.getByPlaceholder('昵称搜索').fill('林')
  await tap(page, '林老师')
  await tap(page, '关注')
  await expect(getButton(page, '取消关注')).toBeVisible()

  await tap(page, '返回')
  await tap(page, '清除')
  await expect(getButton(page, '林'), 'the search history has the search').toBeVisible()
  await tap(page, '返回')
  // A feed is loaded when its tab is selected.
  await getTab(page, '最热').click()
  // This tab was already selected when the user left for the search. Going to another tab and back
  // selects it anew, which loads the feed with the user who is now followed.
  await getTab(page, '关注').click()
  await expect(getArticle(page, '欢迎来到学习圈')).toBeVisible()
  // The post does exist in the seed data, as the test of the moderator shows, so its absence
  // proves that the feed is filtered.
  await expect(getArticle(page, '坚持第21天')).toHaveCount(0)
})

test('when a user scrolls through the homework of a profile and then opens its posts, they start with the first', async ({
  startApp,
  server,
}) => {
  const { userId } = getSeedUser(server.db, 'main')
  const page = await startApp({ path: `/pages/cycle/personalInfo/PersonalInfo?id=${userId}`, user: 'main' })
  // A locator is evaluated anew at each use. So this means the homework before the tab is tapped,
  // and the posts afterwards.
  const posts = getTopPage(page).getByRole('article')
  // Gives the page a scroll offset, which must not carry over to the other tab.
  await posts.last().scrollIntoViewIfNeeded()
  await getTab(page, '帖子').click()
  await expect(posts.first()).toBeInViewport()
})

test('a moderator features a post on its page, and then shields it', async ({ startApp }) => {
  const page = await startApp({
    path: `/pages/cycle/sectionDetail/SectionDetail?id=${FORUM.SLEEP}`,
    user: 'teacher',
  })
  await getTopPage(page).getByText('坚持第21天').click()
  // The menu with the moderator's actions opens on a right click, not on a normal one.
  await getButton(page, '作者的主页').click({ button: 'right' })
  await page.getByRole('menuitem', { name: '精选', exact: true }).click()
  // The text of the card is joined without spaces, so this expects the mark directly before the
  // content.
  await expect(getArticle(page, '坚持第21天')).toContainText('精选坚持第21天')
  await getButton(page, '屏蔽').first().click()
  await tapAnywhere(page, '确认')
  // Shielding has to close the page of the post and lead back to the forum, whose list must then
  // lack the post.
  await expect(page).toHaveURL(/SectionDetail/)
  await expect(getArticle(page, '坚持第21天')).toHaveCount(0)
})

test('homework only disappears from the list once the server has deleted it', async ({
  startApp,
  server,
  getToasts,
}) => {
  const { userId } = getSeedUser(server.db, 'main')
  // Published and hidden before the app starts, so the list is loaded with a homework that the
  // server will refuse to delete.
  const hiddenHomework = publishPost(server.db, { userId, forumId: FORUM.HOMEWORK, content: '被屏蔽的作业' })
  hidePost(hiddenHomework)
  const page = await startApp({ path: '/pages/profile/taskManager/TaskManager', user: 'main' })
  async function deleteHomework(text: string, expectedToast: string) {
    await getArticle(page, text).getByRole('button', { name: '删除' }).click()
    await tapAnywhere(page, '确认')
    // The toast appears after the server has answered, hence the polling.
    await expect.poll(getToasts).toContain(expectedToast)
  }

  await deleteHomework(hiddenHomework.content, '该帖子已被删除或无法查看')
  // A single toast means that the refusal was not followed by a message of success or a second
  // error.
  expect(await getToasts()).toHaveLength(1)
  await expect(getArticle(page, hiddenHomework.content)).toBeVisible()

  const HOMEWORK_TEXT = '八点半关了客厅大灯'
  // This response succeeds but does not confirm the deletion. The app must report a failure and
  // keep the item, which the second attempt needs in order to find its button again.
  server.overrideResponse('deleteCirclePost', { data: {} })
  await deleteHomework(HOMEWORK_TEXT, '操作失败，请刷新重试')
  await deleteHomework(HOMEWORK_TEXT, '删除成功')
  await expect(getArticle(page, HOMEWORK_TEXT)).toBeHidden()
})

test('if a ranking can not be loaded, the previous one disappears, and the user can try again', async ({
  startApp,
  server,
}) => {
  const page = await startApp({ path: '/pages/cycle/listFocus/ListFocus', user: 'main' })
  await expect(getButton(page, /林老师/)).toBeVisible()
  server.overrideResponse('newLearningCircleRankList', { status: 500 })
  await getTab(page, '总榜').click()
  await expect(getButton(page, '重新加载')).toBeVisible()
  // If the old rows stayed, they would look like the ranking of the newly selected tab.
  await expect(getButton(page, /林老师/)).toBeHidden()
  await tap(page, '重新加载')
  await expect(getButton(page, /林老师/)).toBeVisible()
})

test.describe('on an iPhone', () => {
  test.use({ os: 'ios' })

  test('a guest can see feeds and rankings, but not the pages of users, and has to log in to follow', async ({
    startApp,
  }) => {
    const page = await startApp({ path: CIRCLE_PATH })
    await getTab(page, '榜单').click()
    await expect(getTopPage(page).getByRole('listitem').first()).toContainText('林老师')
    // The line above has waited for the rows, so a count of 0 can't just mean that the list is
    // still loading.
    await expect(getButton(page, /林老师/), 'the rows are no buttons').toHaveCount(0)
    await tap(page, '返回')
    await expect(getTab(page, '最新')).toHaveAttribute('aria-selected', 'true')
    await getTab(page, '关注').click()
    await expect(page).toHaveURL(/AppLogin/)
  })
})
