/*
 * Drives the class programme's pages in a browser: homework with its comments and fish, the final
 * exam, the license and the tools of cadres. The tests act through the pages and use `server` to
 * prepare data, force failing responses and read the requests that were sent. `sitExam` takes its
 * answers from the server's own `QUESTIONS`, so one helper can both pass and fail. Within a test
 * the steps build on each other, so their order matters.
 */
import type { Page } from '@playwright/test'
import { addComment, getPost } from '../../server/database/circle/posts.ts'
import { findStudent } from '../../server/database/practice/activities.ts'
import { examState } from '../../server/programme/exam.ts'
import { revokeLicense } from '../../server/programme/licenses.ts'
import { QUESTIONS } from '../../server/programme/examQuestions.ts'
import { expect, test } from '../support/app.ts'
import { captureSavedPicture, readPngSize } from '../support/pictures.ts'
import { getTopPage, tapAnywhere, expectText, getSentFields, tap, tapSamePosition } from '../support/pageActions.ts'

test.use({ contextOptions: { reducedMotion: 'reduce' } })

test('a classmate’s comment shows, however many stand before it; the author’s points show the fish', async ({
  startApp,
  server,
}) => {
  test.slow()
  const page = await startApp({
    path: '/pages/zarvic/record/Index?activityId=401&studentId=401001&recordId=600061&recordType=COURSE',
    user: 'teamLeader',
    localStorage: { 'zv-homework-draft:401:401002:600061:post': { content: '旧版本里写了一半' } },
  })
  await tap(page, '旧版本里写了一半')
  await page.getByLabel('评论内容').fill('加微信聊')
  await tap(page, '发送')
  // The words that are not allowed are marked in the text, and the comment is not sent. The next
  // `fill` replaces it.
  await expect(page.locator('mark')).toHaveText('加微信')
  // The id of the post isn't in the link, so it is read from the request that the page sent when
  // it loaded the post.
  const post = getPost(server.db, getSentFields(server, 'postDetails')[0].postId)
  // These comments go straight into the database, after the page has loaded its list. The user's
  // own comment then comes after 25 that the page doesn't know, and must still show, exactly once.
  for (let n = 0; n < 25; n++) addComment(server.db, post, { userId: 1003, content: `第${n}条` })
  await page.getByLabel('评论内容').fill('学到了')
  // Tapping the phrase adds it to the typed text after a comma, which gives 学到了，深有同感.
  await tap(page, '深有同感')
  await tap(page, '发送')
  await expect(page.getByRole('listitem').filter({ hasText: '学到了，深有同感' })).toHaveCount(1)
  await tap(page, '送小鱼')
  await tap(page, '赠送 1 条小鱼')
  await expect(page.getByRole('dialog')).toBeHidden()

  const author = await startApp({ path: '/pages/zarvic/my/Index?activityId=401', user: 'main' })
  await tap(author, /^学习积分/)
  // The newest entry comes first, so the fish given a moment ago must head the list.
  await expect(author.getByRole('listitem').first()).toContainText('收到小鱼')
})

test('a reply in a thread, and what the author and a moderator may take away', async ({ startApp, getToasts }) => {
  test.slow()
  const page = await startApp({
    path: '/pages/zarvic/record/Index?activityId=401&studentId=401001&recordId=600267&recordType=COURSE',
    user: 'main',
  })
  await tap(page, '⋯')
  await tap(page, /^精选作业/)
  await tap(page, '确认精选')
  await expectText(page, '★ 精选')

  await tap(page, /查看全部回复/)
  // The server's draft never comes, and the writer needn't wait for it.
  await page.route('**/getReplyCommentDraft', () => {})
  // With the request for the draft left unanswered, typing and sending work only if the form
  // doesn't wait for it.
  await tap(page, '回复TA…')
  await page.getByLabel('评论内容').fill('一起加油')
  await tap(page, '发送')
  const reply = getTopPage(page).getByRole('listitem').filter({ hasText: '一起加油' })
  await reply.getByRole('button', { name: '回复更多操作' }).click()
  await tap(page, /^删除回复/)
  await tap(page, '确认删除')
  // The reply has to be gone before its parent comment is hidden, as hiding the parent could
  // remove the reply as well and prove nothing.
  await expect(reply).toBeHidden()
  await tap(page, '原评论更多操作')
  await tap(page, /^屏蔽评论/)
  await tap(page, '确认屏蔽')
  await expectText(page, '全部评论 (1)')

  await tap(page, '⋯')
  await tap(page, /^删除作业/)
  await tap(page, '确认删除')
  await expectText(page, '暂时无法查看这份记录')
  // The whole list is compared, so each action must give exactly one toast, in this order.
  expect(await getToasts()).toEqual(['已设为精选', '已删除回复', '已屏蔽评论', '已删除作业'])
})

test('the list under a lesson shows what was just done to a homework', async ({ startApp }) => {
  const page = await startApp({
    path: '/pages/zarvic/course/Detail?activityId=401&studentId=401001&contentId=40114&resourceType=IMG_TEXT&resourceId=4010&scheduleId=40158',
    user: 'main',
  })
  await tap(page, /^全部作业/)
  // The locator is looked up again at each use, so it finds the homework after every return to the
  // list, and can also show that it is gone.
  const work = getTopPage(page).getByRole('button', { name: '查看团子爸爸的作业' })
  await work.click()
  await tap(page, '写评论…')
  await page.getByLabel('评论内容').fill('学到了')
  await tap(page, '发送')
  await expectText(page, '全部评论 (1)')
  await page.goBack()
  // The list was loaded before the comment was written, so the new count shows that it is brought
  // up to date on return.
  await expect(work).toContainText('评论 1')

  await work.click()
  await tap(page, '⋯')
  await tap(page, /^屏蔽作业/)
  await tap(page, '确认屏蔽')
  await expectText(page, '暂时无法查看这份记录')
  await page.goBack()
  // Waiting for the list's heading comes first, because a count of 0 would also be true while the
  // list is still empty.
  await expectText(page, '全部作业14')
  await expect(work).toHaveCount(0)
})

test('a licence that the server has drawn goes to WeCom as a file, and a revoked one nowhere', async ({
  startApp,
  server,
}) => {
  // The picture's address is on the mock server, while the share card must show a `blob:` address,
  // so the page has to fetch the picture and turn it into a file first.
  const certificate = { diplomaId: 1, certificateNo: 'ZV-1', imageUrl: `${server.url}/static/zarvic/license.png` }
  server.overrideResponse(
    'v1/license',
    { data: { activityId: 403, studentId: 403001, status: 'ISSUED', certificate } },
    4,
  )
  const page = await startApp({ path: '/pages/zarvic/license/Index?activityId=403', user: 'main' })
  await tap(page, '分享')
  await tap(page, '企业微信')
  const card = page.getByRole('dialog', { name: /企业微信/ })
  await expect(card.locator('img')).toHaveAttribute('src', /^blob:/)
  // The wait is set up before the click, or a fast response could be missed. It is awaited before
  // the license is revoked, so that the first share still ends with a valid license and only the
  // second meets the revoked one.
  const refreshed = page.waitForResponse('**/v1/license')
  await card.getByRole('button', { name: '确认分享' }).click()
  await refreshed
  revokeLicense(server.db, findStudent(server.db, 403001)!)
  await tap(page, '分享')
  await expectText(page, '驾照已撤销')
})

/** Without thought, the last option of each question. */
async function sitExam(page: Page, knowing: boolean) {
  await tap(page, '开始考试')
  for (let number = 1; number <= 20; number++) {
    await expectText(page, `第 ${number} / 20 题`)
    // The question is found by its text and not by its number, so the helper works in whatever
    // order the paper asks.
    const asked = await getTopPage(page).locator('main h1').textContent()
    const { correctOptionIds, optionLabels } = QUESTIONS.find(({ questionName }) => questionName === asked)!
    // Option ids start at 1 and `nth` at 0, hence the subtraction. With four options, the answer
    // without knowledge is id 4, which is `nth(3)`. When the answers are known, each correct
    // option is clicked.
    for (const id of knowing ? correctOptionIds : [optionLabels.length])
      await page
        .locator('.option')
        .nth(id - 1)
        .click()
    await tap(page, number < 20 ? '下一题' : '提交试卷')
  }
}

test('the second tap of a fast finger skips no question', async ({ startApp }) => {
  const page = await startApp({ path: '/pages/zarvic/exam/Exam?activityId=402&studentId=402001', user: 'main' })
  const choose = () => page.locator('.option').first().click()
  // Each pair is a button and the question that must show after it. The second tap lands where the
  // button was, so it could skip ahead or raise an alert about a missing answer. `choose` then
  // answers the question, so that the next tap on 下一题 is allowed.
  for (const [name, then] of [
    ['开始考试', 1],
    ['下一题', 2],
    ['下一题', 3],
    ['上一题', 2],
    ['下一题', 3],
  ] as const) {
    await tap(page, name)
    await tapSamePosition(page)
    await expectText(page, `第 ${then} / 20 题`)
    await expect(page.getByRole('alert')).toHaveCount(0)
    await choose()
  }
})

test('after a lost answer the exam is sat anew, and leaving its answers asks', async ({ startApp, server }) => {
  // With a single question, one answer completes the paper, and 提交试卷 is available right away.
  examState(server.db).paperSize = 1
  const page = await startApp({ path: '/pages/zarvic/exam/Exam?activityId=402&studentId=402001', user: 'main' })
  const answer = async () => {
    await tap(page, '开始考试')
    await page.locator('.option').first().click()
  }
  await answer()
  // The first override drops the response and the second answers with an error, so two attempts in
  // a row bring the page no result.
  server.overrideResponse('exam/submit', { dropResponse: true })
  server.overrideResponse('exam/submit', { status: 500 })
  await tap(page, '提交试卷')
  await expectText(page, '重试提交')
  await page.reload()
  await tap(page, '再考一次')
  await answer()
  // An answer has been chosen but not submitted, so going back must ask first.
  await page.goBack()
  await expect(page.getByRole('alertdialog')).toContainText('退出本次答题？')
  await tapAnywhere(page, '退出答题')
  await expect(page).toHaveURL(/zarvic\/my\/Index/)
})

test('failing the exam, passing it over a bad network, and saving the licence', async ({ startApp, server }) => {
  test.slow()
  const page = await startApp({ path: '/pages/zarvic/exam/Exam?activityId=402&studentId=402001', user: 'main' })
  await sitExam(page, false)
  await expectText(page, '本次未通过')
  await tap(page, '再考一次')
  // Both overrides are used up before 重试提交 is tapped, so the retry reaches the server. Set any
  // earlier, they would hit the failed exam instead.
  server.overrideResponse('exam/submit', { status: 500 }, 2)
  await sitExam(page, true)
  await tap(page, '重试提交')
  await expectText(page, '本次结业考试已通过')
  const ids = server.requests
    .filter(({ path }) => path.endsWith('exam/submit'))
    .map(({ fields }) => fields.submissionId)
  // The failed exam sends 1 request. The passed one sends 3: two that get an error and the retry
  // that succeeds. That makes 4 requests but 2 ids, as a retry keeps its `submissionId` and can't
  // count as another exam.
  expect([ids.length, new Set(ids).size]).toEqual([4, 2])

  await tap(page, '★ 查看我的Zarvic驾照')
  expect(readPngSize(await captureSavedPicture(page, () => tap(page, '保存驾照')))).toEqual({
    width: 934,
    height: 1685,
  })

  // The wall is opened in a new start of the app, so the license it shows comes from the server
  // and not from what the exam page remembers.
  const later = await startApp({ path: '/pages/practicalUser/wallOfFame/WallOfFame', user: 'main' })
  await later.getByRole('listitem').filter({ hasText: '第20期' }).getByRole('button').last().click()
  await expectText(later, '证书编号：ZV-402001')
})

test('a cadre reads the completion and appoints a cadre', async ({ startApp, server, getToasts }) => {
  test.slow()
  const page = await startApp({ path: '/pages/zarvic/class/Index?activityId=401', user: 'main' })
  await tap(page, '完成情况')
  await tap(page, '筛选负责小组')
  await tap(page, '1组')
  await tap(page, '确定')
  await expect(getTopPage(page).locator('.student').first()).toContainText('1组')
  await getTopPage(page).locator('.student').first().click()
  await expectText(page, '本期学习记录')
  await page.goBack()
  await expectText(page, '学员名单')
  server.overrideResponse('class/completion', { status: 500 })
  await tap(page, '刷新完成情况')
  await expect.poll(getToasts).toContain('暂时无法加载完成情况')
  // A rejected filter must not be sent again: after the reload the list covers 全部小组, although 1组
  // was chosen above.
  server.overrideResponse('class/completion', { code: 1, msg: 'ZV_COMPLETION_FILTER_INVALID' })
  await tap(page, '刷新完成情况')
  await tap(page, '重新加载')
  await expectText(page, '全部小组')
  await page.goBack()

  await tap(page, '班干部管理')
  await tap(page, '添加成员')
  await tap(page, '保存')
  await expect.poll(getToasts).toContain('请填写完整信息')
  await tap(page, /^职位/)
  await tap(page, /^(确定|确认)$/)
  await tap(page, /^姓名/)
  await page.getByPlaceholder('请输入姓名').fill('星星')
  await page.getByRole('checkbox', { name: '星星妈妈' }).click()
  // The number on the button is the count of chosen students, so this tap also checks that the
  // checkbox has taken effect.
  await tap(page, '确定(1)')
  await tap(page, '保存')
  await expect(getTopPage(page).getByRole('listitem').filter({ hasText: '星星妈妈' })).toContainText('班长')
})
