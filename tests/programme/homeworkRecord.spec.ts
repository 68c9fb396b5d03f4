/** The page of submitted homework, on which classmates comment on it, and moderators can feature, hide or delete it. */

import type { Page } from '@playwright/test'
import { getSeedUser } from '../../server/core/users.ts'
import { addComment } from '../../server/database/circle/comments.ts'
import { getStudyRecords } from '../../server/database/programme/studyRecords.ts'
import { expect, test, WITHOUT_ANIMATIONS } from '../support/app.ts'
import { expectText, getSentFields, getTopPage, tap } from '../support/pageActions.ts'
import { getProgrammePath, getRecordPath } from './pagePaths.ts'
import {
  CLASSMATE_STUDENT_ID,
  CLASSMATE_USER,
  CURRENT_PERIOD_ID,
  DISCUSSED_HOMEWORK_RECORD,
  HOMEWORK_RECORD,
} from './seedData.ts'

test.use(WITHOUT_ANIMATIONS)

/** The buttons that open the menus for moderators. */
const MORE_HOMEWORK_ACTIONS = '⋯'
const MORE_COMMENT_ACTIONS = '更多'

test('a classmate comments on homework, and gives its author a fish', async ({ startApp, server }) => {
  test.slow()
  /** Earlier versions of the app stored the draft of a comment under this key. */
  const oldDraftKey = `zv-homework-draft:${CURRENT_PERIOD_ID}:${CLASSMATE_STUDENT_ID}:${HOMEWORK_RECORD.recordId}:post`
  const OLD_DRAFT = '旧版本里写了一半'
  const page = await startApp({
    path: getRecordPath(HOMEWORK_RECORD),
    user: CLASSMATE_USER,
    localStorage: { [oldDraftKey]: { content: OLD_DRAFT } },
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
    const { userId } = getSeedUser(server.db, 'customer')
    // These are more comments than the page loads at once.
    for (let count = 1; count <= 25; count++) {
      addComment(server.db, post, { userId, content: `第${count}条` })
    }
    await commentInput.fill('学到了')
    // This button adds a ready-made phrase to the comment.
    await tap(page, '深有同感')
    await tap(page, '发送')
    await expect(page.getByRole('listitem').filter({ hasText: '学到了，深有同感' })).toHaveCount(1)
  })

  // A fish is a gift that is worth a point.
  await test.step('The author gets a point for the fish', async () => {
    await tap(page, '送小鱼')
    await tap(page, '赠送 1 条小鱼')
    await expect(page.getByRole('dialog')).toBeHidden()
    // Now the author opens the app, in the same browser page.
    await startApp({ path: getProgrammePath('my/Index', { activityId: CURRENT_PERIOD_ID }), user: 'main' })
    await tap(page, /^学习积分/)
    await expect(page.getByRole('listitem').first()).toContainText('收到小鱼')
  })
})

test('a moderator features homework, and then deletes it', async ({ startApp, getToasts }) => {
  const page = await startApp({ path: getRecordPath(DISCUSSED_HOMEWORK_RECORD), user: 'main' })
  await tap(page, MORE_HOMEWORK_ACTIONS)
  await tap(page, /^精选作业/)
  await tap(page, '确认精选')
  await expectText(page, '★ 精选')

  await tap(page, MORE_HOMEWORK_ACTIONS)
  await tap(page, /^删除作业/)
  await tap(page, '确认删除')
  await expectText(page, '暂时无法查看这份记录')
  expect(await getToasts()).toEqual(['已设为精选', '已删除作业'])
})

/** Opens the page of the first comment, and replies to it. Returns the row of the new reply. */
async function writeReply(page: Page) {
  await tap(page, /查看全部回复/)
  await tap(page, '回复TA…')
  await page.getByLabel('评论内容').fill('一起加油')
  await tap(page, '发送')
  return getTopPage(page).getByRole('listitem').filter({ hasText: '一起加油' })
}

test('a moderator deletes a reply, and then hides the comment above it', async ({ startApp, getToasts }) => {
  const page = await startApp({ path: getRecordPath(DISCUSSED_HOMEWORK_RECORD), user: 'main' })
  const reply = await writeReply(page)
  await reply.getByRole('button', { name: '回复更多操作' }).click()
  await tap(page, /^删除回复/)
  await tap(page, '确认删除')
  await expect(reply).toBeHidden()

  await tap(page, '原评论更多操作')
  await tap(page, /^屏蔽评论/)
  await tap(page, '确认屏蔽')
  await expectText(page, '全部评论 (1)')
  expect(await getToasts()).toEqual(['已删除回复', '已屏蔽评论'])
})

test('a reply can be written even if its stored draft never arrives from the server', async ({ startApp, page }) => {
  await page.route('**/getReplyCommentDraft', () => {}) // This request gets no response.
  await startApp({ path: getRecordPath(DISCUSSED_HOMEWORK_RECORD), user: 'main' })
  const reply = await writeReply(page)
  await expect(reply).toBeVisible()
})

const REMOVALS = [
  {
    title: 'homework is deleted',
    buttons: [MORE_HOMEWORK_ACTIONS, /^删除作业/],
    endpoint: 'deleteCirclePost',
    checkEndpoint: 'postDetails',
    successToast: '已删除作业',
  },
  {
    title: 'a comment is hidden',
    buttons: [MORE_COMMENT_ACTIONS, /^屏蔽评论/],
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
