import { addComment, getPost } from '../../server/database/circle/posts.ts'
import { expect, test } from '../support/app.ts'
import { expectText, getButton, getSentFields, getTopPage, tap } from '../support/pageActions.ts'
import {
  CLASSMATE,
  CONTENT,
  CURRENT_PERIOD_ID,
  DISCUSSED_HOMEWORK_RECORD,
  getLessonPath,
  getPath,
  getRecordPath,
  HOMEWORK_RECORD,
  MAIN_STUDENT,
} from './seedData.ts'

/** The page of submitted homework, where classmates comment on it and moderators can remove things. */

test.use({ contextOptions: { reducedMotion: 'reduce' } })

const UNAVAILABLE = '暂时无法查看这份记录'

test('a classmate comments on homework and gives its author a fish', async ({ startApp, server }) => {
  test.slow()
  const page = await startApp({
    path: getRecordPath(HOMEWORK_RECORD),
    user: CLASSMATE,
    // Earlier versions of the app stored the draft of a comment under this key.
    localStorage: { 'zv-homework-draft:401:401002:600061:post': { content: '旧版本里写了一半' } },
  })
  const commentInput = page.getByLabel('评论内容')

  await test.step('A comment with forbidden words is rejected', async () => {
    await tap(page, '旧版本里写了一半')
    await commentInput.fill('加微信聊')
    await tap(page, '发送')
    await expect(page.locator('mark')).toHaveText('加微信')
  })

  await test.step('The new comment is shown, even if many others were written in the meantime', async () => {
    const post = getPost(server.db, getSentFields(server, 'postDetails')[0].postId)
    for (let number = 0; number < 25; number++) addComment(server.db, post, { userId: 1003, content: `第${number}条` })
    await commentInput.fill('学到了')
    await tap(page, '深有同感')
    await tap(page, '发送')
    await expect(page.getByRole('listitem').filter({ hasText: '学到了，深有同感' })).toHaveCount(1)
  })

  await test.step('The fish appears among the points of the author', async () => {
    await tap(page, '送小鱼')
    await tap(page, '赠送 1 条小鱼')
    await expect(page.getByRole('dialog')).toBeHidden()
    const authorPage = await startApp({ path: getPath('my/Index', { activityId: CURRENT_PERIOD_ID }), user: 'main' })
    await tap(authorPage, /^学习积分/)
    await expect(authorPage.getByRole('listitem').first()).toContainText('收到小鱼')
  })
})

test('a moderator features homework, and removes a reply, a comment and the homework', async ({
  startApp,
  getToasts,
}) => {
  test.slow()
  const page = await startApp({ path: getRecordPath(DISCUSSED_HOMEWORK_RECORD), user: 'main' })
  await tap(page, '⋯')
  await tap(page, /^精选作业/)
  await tap(page, '确认精选')
  await expectText(page, '★ 精选')

  await tap(page, /查看全部回复/)
  // The user can write without waiting for the draft from the server.
  await page.route('**/getReplyCommentDraft', () => {})
  await tap(page, '回复TA…')
  await page.getByLabel('评论内容').fill('一起加油')
  await tap(page, '发送')
  const reply = getTopPage(page).getByRole('listitem').filter({ hasText: '一起加油' })
  await reply.getByRole('button', { name: '回复更多操作' }).click()
  await tap(page, /^删除回复/)
  await tap(page, '确认删除')
  await expect(reply).toBeHidden()

  await tap(page, '原评论更多操作')
  await tap(page, /^屏蔽评论/)
  await tap(page, '确认屏蔽')
  await expectText(page, '全部评论 (1)')

  await tap(page, '⋯')
  await tap(page, /^删除作业/)
  await tap(page, '确认删除')
  await expectText(page, UNAVAILABLE)
  expect(await getToasts()).toEqual(['已设为精选', '已删除回复', '已屏蔽评论', '已删除作业'])
})

test('the list below a lesson shows new comments, and loses homework that was hidden', async ({ startApp }) => {
  const page = await startApp({ path: getLessonPath(CONTENT.articleOfDay8), user: 'main' })
  await tap(page, /^全部作业/)
  const homework = getButton(page, '查看团子爸爸的作业')
  await homework.click()
  await tap(page, '写评论…')
  await page.getByLabel('评论内容').fill('学到了')
  await tap(page, '发送')
  await expectText(page, '全部评论 (1)')
  await page.goBack()
  await expect(homework).toContainText('评论 1')

  await homework.click()
  await tap(page, '⋯')
  await tap(page, /^屏蔽作业/)
  await tap(page, '确认屏蔽')
  await expectText(page, UNAVAILABLE)
  await page.goBack()
  await expectText(page, '全部作业14')
  await expect(homework).toHaveCount(0)
})

for (const { removedItem, taps, endpoint, checkEndpoint, successToast } of [
  {
    removedItem: 'homework',
    taps: ['⋯', /^删除作业/],
    endpoint: 'deleteCirclePost',
    checkEndpoint: 'postDetails',
    successToast: '已删除作业',
  },
  {
    removedItem: 'a comment',
    taps: ['更多', /^屏蔽评论/],
    endpoint: 'deleteCircleReply',
    checkEndpoint: 'commentDetail',
    successToast: '已屏蔽评论',
  },
]) {
  test(`${removedItem} is removed only once if the response was lost`, async ({ startApp, server, getToasts }) => {
    const page = await startApp({ path: getRecordPath(DISCUSSED_HOMEWORK_RECORD), user: 'main' })
    for (const button of taps) await tap(page, button)
    server.overrideResponse(endpoint, { dropResponse: true })
    server.overrideResponse(checkEndpoint, { status: 500 })
    await tap(page, /^确认/)
    await expect.poll(getToasts).toContain('网络异常，暂时不知道是否处理成功，请稍后再试')
    await tap(page, /^确认/)
    await expect.poll(async () => (await getToasts()).at(-1)).toBe(successToast)
    expect(getSentFields(server, endpoint)).toHaveLength(1)
  })
}

test("the list of a student's records keeps its scroll position while a record is open", async ({ startApp, page }) => {
  await startApp({ path: getPath('student/Index', MAIN_STUDENT), user: 'main' })
  await tap(page, '查看作业 ›')
  await expectText(page, '全部评论')
  await page.goBack()
  await expect(getButton(page, '查看作业 ›').last()).toBeInViewport()
})
