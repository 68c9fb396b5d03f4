/**
 * Submitted homework. Classmates comment on it on its own page, and moderators can delete or hide it there. Other tests
 * are about the lists that lead to this page.
 */

import { addComment } from '../../server/database/circle/comments.ts'
import { getStudyRecords } from '../../server/database/programme/studyRecords.ts'
import { expect, test } from '../support/app.ts'
import { expectText, getButton, getSentFields, getTopPage, tap } from '../support/pageActions.ts'
import { getLessonPath, getProgrammePath, getRecordPath } from './pagePaths.ts'
import {
  CLASSMATE_STUDENT_ID,
  CLASSMATE_USER,
  CONTENT,
  CURRENT_PERIOD_ID,
  DISCUSSED_HOMEWORK_RECORD,
  HOMEWORK_RECORD,
  MAIN_STUDENT,
} from './seedData.ts'

test.use({ contextOptions: { reducedMotion: 'reduce' } })

/** The button that opens the menu for moderators. */
const MORE_ACTIONS = '⋯'
const HOMEWORK_REMOVED = '暂时无法查看这份记录'

test('a classmate comments on homework, and gives its author a fish', async ({ startApp, server }) => {
  test.slow()
  /** Earlier versions of the app stored the draft of a comment under this key. */
  const oldDraftKey = ['zv-homework-draft', CURRENT_PERIOD_ID, CLASSMATE_STUDENT_ID, HOMEWORK_RECORD.recordId, 'post']
  const OLD_DRAFT = '旧版本里写了一半'
  const page = await startApp({
    path: getRecordPath(HOMEWORK_RECORD),
    user: CLASSMATE_USER,
    localStorage: { [oldDraftKey.join(':')]: { content: OLD_DRAFT } },
  })
  const commentInput = page.getByLabel('评论内容')

  await test.step('The draft from an earlier version of the app is restored', async () => {
    // The button that opens the form shows the draft.
    await tap(page, OLD_DRAFT)
    await expect(commentInput).toHaveValue(OLD_DRAFT)
  })

  await test.step('A comment with forbidden words is rejected', async () => {
    await commentInput.fill('加微信聊')
    await tap(page, '发送')
    await expect(page.locator('mark')).toHaveText('加微信')
  })

  await test.step('The new comment is shown, even if many others were written in the meantime', async () => {
    const { post } = getStudyRecords(server.db).submittedHomework.find(({ id }) => id === HOMEWORK_RECORD.recordId)!
    const OTHER_USER_ID = 1003
    // These are more comments than the page loads at once.
    for (let count = 1; count <= 25; count++) {
      addComment(server.db, post, { userId: OTHER_USER_ID, content: `第${count}条` })
    }
    await commentInput.fill('学到了')
    // This button adds a ready-made phrase to the comment.
    await tap(page, '深有同感')
    await tap(page, '发送')
    await expect(page.getByRole('listitem').filter({ hasText: '学到了，深有同感' })).toHaveCount(1)
  })

  await test.step('The fish, a gift that is worth points, appears among the points of the author', async () => {
    await tap(page, '送小鱼')
    await tap(page, '赠送 1 条小鱼')
    await expect(page.getByRole('dialog')).toBeHidden()
    await startApp({ path: getProgrammePath('my/Index', { activityId: CURRENT_PERIOD_ID }), user: 'main' })
    await tap(page, /^学习积分/)
    await expect(page.getByRole('listitem').first()).toContainText('收到小鱼')
  })
})

test('a moderator features homework, deletes a reply, hides a comment, and deletes the homework', async ({
  startApp,
  getToasts,
}) => {
  test.slow()
  const page = await startApp({ path: getRecordPath(DISCUSSED_HOMEWORK_RECORD), user: 'main' })

  await test.step('The homework is featured', async () => {
    await tap(page, MORE_ACTIONS)
    await tap(page, /^精选作业/)
    await tap(page, '确认精选')
    await expectText(page, '★ 精选')
  })

  await test.step('A reply is written and deleted', async () => {
    await tap(page, /查看全部回复/)
    // The server never sends the stored draft of the reply. The user can write without it.
    await page.route('**/getReplyCommentDraft', () => {})
    await tap(page, '回复TA…')
    await page.getByLabel('评论内容').fill('一起加油')
    await tap(page, '发送')
    const reply = getTopPage(page).getByRole('listitem').filter({ hasText: '一起加油' })
    await reply.getByRole('button', { name: '回复更多操作' }).click()
    await tap(page, /^删除回复/)
    await tap(page, '确认删除')
    await expect(reply).toBeHidden()
  })

  await test.step('The comment is hidden', async () => {
    await tap(page, '原评论更多操作')
    await tap(page, /^屏蔽评论/)
    await tap(page, '确认屏蔽')
    await expectText(page, '全部评论 (1)')
  })

  await test.step('The homework is deleted', async () => {
    await tap(page, MORE_ACTIONS)
    await tap(page, /^删除作业/)
    await tap(page, '确认删除')
    await expectText(page, HOMEWORK_REMOVED)
  })

  expect(await getToasts()).toEqual(['已设为精选', '已删除回复', '已屏蔽评论', '已删除作业'])
})

test('the list below a lesson shows new comments, and no longer contains homework that was hidden', async ({
  startApp,
  server,
}) => {
  const lesson = CONTENT.articleOfDay8
  const homeworkCount = getStudyRecords(server.db).submittedHomework.filter(
    ({ contentItem }) => contentItem.id === lesson.contentId,
  ).length
  const page = await startApp({ path: getLessonPath(lesson), user: 'main' })
  await tap(page, /^全部作业/)
  const homework = getButton(page, '查看团子爸爸的作业')

  await test.step('A new comment is counted in the list', async () => {
    await homework.click()
    await tap(page, '写评论…')
    await page.getByLabel('评论内容').fill('学到了')
    await tap(page, '发送')
    await expectText(page, '全部评论 (1)')
    await page.goBack()
    await expect(homework).toContainText('评论 1')
  })

  await test.step('Hidden homework disappears from the list', async () => {
    await homework.click()
    await tap(page, MORE_ACTIONS)
    await tap(page, /^屏蔽作业/)
    await tap(page, '确认屏蔽')
    await expectText(page, HOMEWORK_REMOVED)
    await page.goBack()
    await expectText(page, `全部作业${homeworkCount - 1}`)
    await expect(homework).toHaveCount(0)
  })
})

const REMOVALS = [
  {
    title: 'homework is deleted',
    buttons: [MORE_ACTIONS, /^删除作业/],
    endpoint: 'deleteCirclePost',
    checkEndpoint: 'postDetails',
    successToast: '已删除作业',
  },
  {
    title: 'a comment is hidden',
    buttons: ['更多', /^屏蔽评论/],
    endpoint: 'deleteCircleReply',
    checkEndpoint: 'commentDetail',
    successToast: '已屏蔽评论',
  },
]
for (const { title, buttons, endpoint, checkEndpoint, successToast } of REMOVALS) {
  test(`${title} with a single request, even if the response was lost`, async ({ startApp, server, getToasts }) => {
    const page = await startApp({ path: getRecordPath(DISCUSSED_HOMEWORK_RECORD), user: 'main' })
    for (const button of buttons) await tap(page, button)
    // The server processes the request, but the app gets no response, and can't check the result either.
    server.overrideNextResponse(endpoint, { dropResponse: true })
    server.overrideNextResponse(checkEndpoint, { status: 500 })
    await tap(page, /^确认/)
    await expect.poll(getToasts).toContain('网络异常，暂时不知道是否处理成功，请稍后再试')

    // This time, the app checks the result first, and finds that there is nothing left to do.
    await tap(page, /^确认/)
    await expect.poll(async () => (await getToasts()).at(-1)).toBe(successToast)
    expect(getSentFields(server, endpoint)).toHaveLength(1)
  })
}

test("the list of a student's records keeps its scroll position while a record is open", async ({ startApp }) => {
  const page = await startApp({ path: getProgrammePath('student/Index', MAIN_STUDENT), user: 'main' })
  const lastRecord = getButton(page, '查看作业 ›').last()
  await lastRecord.waitFor()
  await expect(lastRecord).not.toBeInViewport()
  await lastRecord.click() // scrolls down to the record
  await expectText(page, '全部评论')
  await page.goBack()
  await expect(lastRecord).toBeInViewport()
})
