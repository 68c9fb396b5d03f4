import type { Locator, Page } from '@playwright/test'
import { addComment, addReply, hidePost, getPost, publishPost } from '../../server/database/circle/posts.ts'
import { users, toUserInfo } from '../../server/core/users.ts'
import type { MockServer } from '../../server/core/mockServer.ts'
import { FORUM } from '../../server/database/circle/forums.ts'
import { homePage } from '../../server/database/home/homePage.ts'
import { bankSmsCodes, bankCards } from '../../server/payment/bank.ts'
import { orders } from '../../server/database/payment/orders.ts'
import { createPhoto, pickFromAlbum } from '../support/album.ts'
import { expect, test } from '../support/app.ts'
import { ALBUM_ALLOWED } from '../support/pictures.ts'
import { getArticle, tapBack, getButton, getTopPage, tapAnywhere, expectText, tap } from '../support/pageActions.ts'

test.use({ contextOptions: { reducedMotion: 'reduce' } })

const CIRCLE = '/pages/circle/Circle'
const POST = '/pages/cycle/trendDetail/TrendDetail?postId=80002'

async function write(page: Page, text: string) {
  await page.getByLabel('评论内容').fill(text)
  await tap(page, '发送')
  await expect(page.getByRole('dialog', { name: '写评论' })).toBeHidden()
}

/** The phone passes to another member, who opens the app at this page. */
async function handTo(page: Page, { db, url }: MockServer & { url: string }, place: number, path: string) {
  const { all, tokens } = users(db)
  const token = `second-${place}`
  tokens.set(token, all[place].userId)
  await page.evaluate(
    (records) => Object.entries(records).forEach(([key, value]) => localStorage.setItem(key, JSON.stringify(value))),
    { token, 'runtime:token': token, userinfo: toUserInfo(all[place], url) },
  )
  await page.goto('about:blank')
  await page.goto(`${url}/#${path}`)
}

test('a post with pictures gets a comment, and its author replies from the messages', async ({ startApp, server }) => {
  test.slow()
  const TEXT = '第一次自己扎辫子'
  const page = await startApp({ path: CIRCLE, user: 'customer', localStorage: ALBUM_ALLOWED })
  await tap(page, '发帖')
  await page.getByLabel('正文').fill(TEXT)
  await tap(page, '添加图片')
  await pickFromAlbum(
    page,
    ['a', 'b'].map((name) => createPhoto(name)),
  )
  await expect(getButton(page, '查看图片2')).toBeVisible()
  await expect(getButton(page, '发布')).toBeDisabled()
  await tap(page, '选择要发布的版块')
  await tap(page, /育儿日常/)
  await tap(page, '发布')
  await expect(getArticle(page, TEXT)).toContainText('育儿日常')

  await handTo(page, server, 3, CIRCLE)
  await getArticle(page, TEXT).getByText(TEXT).click()
  await expect(getTopPage(page).getByAltText('查看图片2')).not.toHaveJSProperty('naturalWidth', 0)
  await tap(page, '说点什么吧~')
  await page.getByLabel('评论内容').fill('手真巧，加微信')
  await tap(page, '发送')
  await tap(page, /点击修改/)
  await expect(page.getByLabel('评论内容')).toHaveValue('手真巧，加微信')
  await write(page, '手真巧')
  await expect(getArticle(page, '手真巧')).toContainText('山间清风')
  await tap(page, '返回')
  await expect(getArticle(page, TEXT).getByRole('button', { name: '评论 1' })).toBeVisible()

  homePage(server.db).popups.length = 0
  await handTo(page, server, 2, '/pages/index/Index')
  await tap(page, /消息，\d+条未读/)
  await getArticle(page, '手真巧').getByRole('button').click()
  await tap(page, '回复')
  await write(page, '练了一个月')
  await tap(page, /暖暖.*练了一个月/)
  await expect(getArticle(page, '练了一个月').getByRole('button', { name: '删除' })).toBeVisible()

  await handTo(page, server, 3, '/pages/cycle/messageCenter/MessageCenter')
  await expect(getArticle(page, '练了一个月')).toContainText('回复了你的评论')
})

test('a new comment is visible at once in a long list, and another list starts with its first post', async ({
  startApp,
  server,
}) => {
  const post = getPost(server.db, 80002)
  for (let n = 0; n < 50; n++)
    addComment(server.db, post, { userId: users(server.db).all[n % 2].userId, content: `第${n}条` })
  let page = await startApp({ path: POST, user: 'main' })
  await tap(page, '说点什么吧~')
  await write(page, '我也来坐坐')
  await expect(getArticle(page, '我也来坐坐')).toBeInViewport()

  page = await startApp({ path: '/pages/cycle/personalInfo/PersonalInfo?id=1001', user: 'main' })
  await getTopPage(page).getByRole('article').last().scrollIntoViewIfNeeded()
  await page.getByRole('tab', { name: '帖子' }).click()
  await expect(getTopPage(page).getByRole('article').first()).toBeInViewport()
})

test('a long list keeps its scroll position when the user returns from a comment, and can scroll back to the top', async ({
  startApp,
  server,
}) => {
  const post = getPost(server.db, 80002)
  for (let n = 0; n < 70; n++) addComment(server.db, post, { userId: 1003, content: `第${n}条` })
  const page = await startApp({ path: POST, user: 'customer' })
  const row = getArticle(page, '第65条')
  await expect(async () => {
    await getTopPage(page).getByRole('article').last().scrollIntoViewIfNeeded()
    await expect(row).toBeAttached({ timeout: 200 })
  }).toPass()
  await row.scrollIntoViewIfNeeded()
  const { y } = (await row.boundingBox())!
  const answered = page.waitForResponse(
    (answer) => /postDetails/.test(answer.url()) && /currentPage=4/.test(answer.request().postData()!),
  )
  await row.getByRole('button', { name: /的主页/ }).click()
  await expectText(page, '学号')
  await tapBack(page)
  await answered
  await expect(async () => expect((await row.boundingBox())!.y).toBeCloseTo(y, -1)).toPass()

  await expect(async () => {
    await row.evaluate((one) => one.closest('.scroller')!.scrollBy(0, -50))
    await getButton(page, '回到顶部').click({ timeout: 1000 }) // it leaves again once the list rests
  }).toPass()
  await expect(getArticle(page, post.content)).toBeInViewport()
})

test('a new comment is not covered by the comment bar', async ({ startApp }) => {
  const page = await startApp({ path: POST, user: 'customer' })
  const { y } = (await getTopPage(page).getByRole('listitem').first().boundingBox())!
  await page.setViewportSize({ width: 375, height: Math.round(y) + 40 })
  await tap(page, '说点什么吧~')
  await write(page, '我也来坐坐')
  const words = getTopPage(page).getByText('我也来坐坐')
  await expect(async () => {
    const [own, bar] = await Promise.all([words.boundingBox(), getButton(page, '说点什么吧~').boundingBox()])
    expect(own!.y + own!.height).toBeLessThan(bar!.y)
  }).toPass({ timeout: 7000 })
})

test('a comment that was deleted on the page of its post, or on its own, disappears from the feed', async ({
  startApp,
  server,
}) => {
  const post = getPost(server.db, 80002)
  const [first] = ['第一句', '第二句'].map((content) => addComment(server.db, post, { userId: 1003, content }))
  addReply(server.db, first, { userId: 1004, content: '同感' })
  const page = await startApp({ path: CIRCLE, user: 'customer' })
  const card = getArticle(page, post.content)
  await expect(card).toContainText(/第一句.*第二句/)
  const remove = async (words: string) => {
    await getArticle(page, words).getByRole('button', { name: '删除' }).click()
    await tapAnywhere(page, '确认')
    await expect(getArticle(page, words)).toHaveCount(0)
  }

  await card.getByRole('button', { name: /^评论/ }).click()
  await remove('第二句')
  await tap(page, /同感/)
  await remove('第一句')
  await tap(page, '返回')
  await expect(card).toBeVisible()
  await expect(card).not.toContainText(/第.句/)
})

test('a tip is paid by card, and the post shows it', async ({ startApp, server }) => {
  bankCards(server.db).push({ id: 1, userId: 1003, agreeId: 'a', bankName: '工商银行', number: '6222021234567890123' })
  const page = await startApp({ path: POST, user: 'customer' })
  await getButton(page, '感恩').first().click()
  await page.getByRole('radio', { name: '¥6.60' }).click()
  await tap(page, '感恩')
  await page.getByRole('radio', { name: '快捷支付' }).click()
  await tap(page, '立即支付')
  await tap(page, '确认支付')
  await page.getByPlaceholder('短信验证码').waitFor()
  await page.getByPlaceholder('短信验证码').fill([...bankSmsCodes(server.db).values()].at(-1)!.code)
  await tap(page, '提交')
  await expect(getTopPage(page)).toContainText('4人感恩')
  await expect(page).toHaveURL(/postId=80002/)
  expect(orders(server.db).filter(({ kind }) => kind === 'tip')).toMatchObject([{ price: 660, state: 'paid' }])
})

test.describe('on iOS', () => {
  test.use({ os: 'ios' })

  test('a comment is tipped with the last coins, and the next tip offers the top-up', async ({ startApp, server }) => {
    const user = users(server.db).all[2]
    user.coins = 100
    const page = await startApp({ path: POST, user: 'customer' })
    const comment = getArticle(page, '恭喜妈妈解放双手')
    const popup = page.getByRole('dialog', { name: '感恩' })
    const give = async (balance: string) => {
      await comment.getByRole('button', { name: '感恩', exact: true }).click()
      await expect(popup).toContainText(balance)
      await tap(page, '感恩')
      await expect(popup).toBeHidden()
    }
    await give('余额：1Lumiq币')
    await expect(comment).toContainText('1人感恩')
    await give('余额：0Lumiq币')
    await expect(page.getByText('当前Lumiq币余额不足，是否前去充值？')).toBeVisible()
    await tapAnywhere(page, '确定')
    await expect(page).toHaveURL(/recharge/)
    expect(user.coins).toBe(0)
  })

  test('a guest can see feeds and rankings, and has to log in to follow', async ({ startApp }) => {
    const page = await startApp({ path: CIRCLE })
    await page.getByRole('tab', { name: '榜单' }).click()
    await expect(getTopPage(page).getByRole('listitem').first()).toContainText('林老师')
    await expect(getButton(page, /林老师/)).toHaveCount(0) // members' own pages are closed to guests
    await tap(page, '返回')
    await expect(page.getByRole('tab', { name: '最新' })).toHaveAttribute('aria-selected', 'true')
    await page.getByRole('tab', { name: '关注' }).click()
    await expect(page).toHaveURL(/AppLogin/)
  })
})

test('a user finds and follows another one, whose posts then appear in the feed of followed users', async ({
  startApp,
}) => {
  const page = await startApp({ path: CIRCLE, user: 'learner' })
  await page.getByRole('tab', { name: '关注' }).click()
  await expect(page.getByText('暂无关注哦～')).toBeVisible()
  await tap(page, '搜索用户')
  await page.getByPlaceholder('昵称搜索').fill('林')
  await tap(page, '林老师')
  await tap(page, '关注')
  await expect(getButton(page, '取消关注')).toBeVisible()
  await tap(page, '返回')
  await tap(page, '清除')
  await expect(getButton(page, '林')).toBeVisible()
  await tap(page, '返回')
  await page.getByRole('tab', { name: '最热' }).click()
  await page.getByRole('tab', { name: '关注' }).click()
  await expect(getArticle(page, '欢迎来到学习圈')).toBeVisible()
  await expect(getArticle(page, '坚持第21天')).toHaveCount(0)
})

test('a moderator features a post on its page, and shields it', async ({ startApp }) => {
  const page = await startApp({ path: '/pages/cycle/sectionDetail/SectionDetail?id=2', user: 'teacher' })
  await getTopPage(page).getByText('坚持第21天').click()
  await getButton(page, '作者的主页').click({ button: 'right' })
  await page.getByRole('menuitem', { name: '精选', exact: true }).click()
  await expect(getArticle(page, '坚持第21天')).toContainText('精选坚持第21天')
  await getButton(page, '屏蔽').first().click()
  await tapAnywhere(page, '确认')
  await expect(page).toHaveURL(/SectionDetail/)
  await expect(getArticle(page, '坚持第21天')).toHaveCount(0)
})

test('an action that has failed is never shown as done', async ({ startApp, server, getToasts }) => {
  const hidden = publishPost(server.db, { userId: 1001, forumId: FORUM.HOMEWORK, content: '被屏蔽的作业' })
  hidePost(hidden)
  const page = await startApp({ path: '/pages/profile/taskManager/TaskManager', user: 'main' })
  await getArticle(page, hidden.content).getByRole('button', { name: '删除' }).click()
  await tapAnywhere(page, '确认')
  await expect.poll(getToasts).toEqual(['该帖子已被删除或无法查看'])
  await expect(getArticle(page, hidden.content)).toBeVisible()
  const homework = getArticle(page, '八点半关了客厅大灯')
  server.overrideResponse('deleteCirclePost', { data: {} })
  for (const said of ['操作失败，请刷新重试', '删除成功']) {
    await homework.getByRole('button', { name: '删除' }).click()
    await tapAnywhere(page, '确认')
    await expect.poll(getToasts).toContain(said)
  }
  await expect(homework).toBeHidden()

  await page.goto(`${server.url}/#/pages/cycle/listFocus/ListFocus`)
  await expect(getButton(page, /林老师/)).toBeVisible()
  server.overrideResponse('newLearningCircleRankList', { status: 500 })
  await page.getByRole('tab', { name: '总榜' }).click()
  await expect(getButton(page, '重新加载')).toBeVisible()
  await expect(getButton(page, /林老师/)).toBeHidden()
  await tap(page, '重新加载')
  await expect(getButton(page, /林老师/)).toBeVisible()
})

test('the comment sheet and the page for a message stay above the keyboard', async ({ startApp }) => {
  const ROOM = 480
  async function staysAboveKeyboard(page: Page, foot: Locator) {
    await expect(foot).toBeVisible()
    await expect(async () => {
      await page.evaluate((value) => {
        Object.defineProperty(visualViewport, 'height', { value, configurable: true })
        visualViewport!.dispatchEvent(new Event('resize'))
      }, ROOM)
      const { y, height } = (await foot.boundingBox())!
      expect(y + height).toBeLessThanOrEqual(ROOM)
    }).toPass({ timeout: 7000 })
  }

  const page = await startApp({ path: POST, user: 'customer' })
  await tap(page, '说点什么吧~')
  await staysAboveKeyboard(page, page.getByLabel('评论内容'))

  await startApp({ path: '/pages/home/replyMessage/replyMessage?id=2001&type=course', user: 'main' })
  await staysAboveKeyboard(page, getButton(page, '提交'))
})
