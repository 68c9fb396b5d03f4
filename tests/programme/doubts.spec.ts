/*
 * These browser tests bring the phone and the server into disagreement, and check which version
 * the app shows and what it keeps of the other. Each test opens a page and gets it ready to submit
 * before it interferes, either by writing to the server's database or by overriding responses. The
 * tap that follows then meets a record that is already there, or gets no usable answer. The last
 * checks look at the page, the toasts and the requests that were sent.
 */
import type { Page } from '@playwright/test'
import type { Database } from '../../server/core/database.ts'
import { studyRecords } from '../../server/database/programme/studyRecords.ts'
import { findPeriod } from '../../server/database/programme/periods.ts'
import { submitHomework } from '../../server/database/programme/homework.ts'
import { findStudent } from '../../server/database/practice/activities.ts'
import { expect, test } from '../support/app.ts'
import { getTopPage, expectText, getSentFields, tap } from '../support/pageActions.ts'

/** What there can be only one of: another phone was first, or an answer was lost and the member has written on. */

test.use({ contextOptions: { reducedMotion: 'reduce' } })

const ME = 'activityId=401&studentId=401001'
/**
 * 12 characters repeated 10 times make 120, which is enough for homework that needs at least 100.
 * The text typed in the tests has 13 × 9 = 117.
 */
const FIRST = '这是在另一台手机上写的。'.repeat(10)
const STANDS = '此前已提交，以先前的内容为准'

/**
 * Submits directly to the server's database, so the open page learns nothing of it until its own
 * submission. Period 401 and student 401001 have to match the ids in `ME`, otherwise the two
 * submissions would not collide.
 */
function fromAnotherPhone(db: Database, contentId: number) {
  const content = findPeriod(db, 401)!.contents.find(({ id }) => id === contentId)!
  submitHomework(db, studyRecords(db), { student: findStudent(db, 401001)!, content }, { content: FIRST })
}
async function fillAll(page: Page, text: string) {
  // `all()` does not wait for elements, so without this line the loop could run over an empty list
  // and fill nothing.
  await getTopPage(page).getByRole('textbox').last().waitFor()
  for (const box of await getTopPage(page).getByRole('textbox').all()) await box.fill(text)
}

test('a questionnaire is completed also where the answers that the server has can’t be read', async ({
  startApp,
  server,
}) => {
  const page = await startApp({
    path: `/pages/zarvic/questionnaire/Detail?${ME}&scheduleId=40158&questionnaireId=9302&zarvicContentId=40119`,
    user: 'main',
  })
  await page.getByLabel('午休的时候').check()
  await page.getByLabel('蹲下来说话').check()
  await tap(page, '8')
  // Both overrides have to be in place before the tap. The first one rejects the answers as
  // already submitted, and the second one returns an object where a list of answers is expected.
  // The progress must still be reported, exactly once.
  server.overrideResponse('saveQuestionnaireAnswer', { code: 350092, msg: '问卷已提交' })
  server.overrideResponse('getQuestionnaireAnswer', { data: { content: '{}' } })
  await tap(page, '提交问卷')
  await expect.poll(() => getSentFields(server, '/progress')).toHaveLength(1)
})

for (const [what, contentId, path, button] of [
  [
    'a homework',
    40111,
    `homework/Edit?${ME}&contentId=40111&resourceType=IMG_TEXT&resourceId=2064&scheduleId=40157`,
    '提交作业',
  ],
  [
    'the older reframe form',
    40113,
    'training/Legacy?activityId=401&contentId=40113&resourceId=9252&scheduleId=40157',
    '提交训练结果',
  ],
] as const) {
  test(`${what}: the first one shows, and what was typed stays`, async ({ startApp, server, getToasts }) => {
    const page = await startApp({ path: `/pages/zarvic/${path}`, user: 'main' })
    const text = '我先蹲下来，听他把话说完。'.repeat(9)
    await fillAll(page, text)
    // This has to come after the form is filled. A form that is opened when a record exists leads
    // to that record, as the reload below shows, so there would be nothing to type into.
    fromAnotherPhone(server.db, contentId)
    await tap(page, button)
    await expect(page).toHaveURL(/record\/Index/)
    await expectText(page, FIRST)
    expect(await getToasts()).toContain(STANDS)
    await page.goBack()
    await expect(getTopPage(page).getByRole('textbox').first()).toHaveValue(text)

    // Whoever opens a finished one reads its record.
    await page.reload()
    await expect(page).toHaveURL(/record\/Index/)
    await expectText(page, FIRST)
  })

  test(`${what}: an improved text is never taken for the one whose answer was lost`, async ({
    startApp,
    server,
    getToasts,
  }) => {
    const page = await startApp({ path: `/pages/zarvic/${path}`, user: 'main' })
    const text = '我先蹲下来，听他把话说完。'.repeat(9)
    await fillAll(page, text)
    // The server receives this homework, but the app gets no response. The failing list request
    // then keeps the app from finding out, which is why the toast says that the result is unknown.
    server.overrideResponse('saveHomework', { dropResponse: true })
    server.overrideResponse('getMyHomeworkList', { status: 500 })
    await tap(page, button)
    await expect.poll(getToasts).toContain('网络异常，暂时不知道是否提交成功，请稍后再试')
    // Replaces the whole text with one that is three characters longer, so the second submission
    // differs from the one that the server already has.
    await fillAll(page, `${text}改好了`)
    await tap(page, button)
    await expect(page).toHaveURL(/record\/Index/)
    await expectText(page, text)
    await page.goBack()
    await expect(getTopPage(page).getByRole('textbox').first()).toHaveValue(`${text}改好了`)
    // Two taps, two requests: the changed text is sent as well, although the record shows the
    // first one.
    expect(getSentFields(server, 'saveHomework')).toHaveLength(2)
  })
}

test('the profile: the first one shows, and the other can still be read', async ({ startApp, server, getToasts }) => {
  const page = await startApp({ path: '/pages/zarvic/profile/Index?activityId=402', user: 'main' })
  await getTopPage(page).locator('[aria-required]').last().waitFor()
  for (const box of await getTopPage(page).locator('[aria-required]').all()) await box.fill('12')
  // Comes after the loop, because the loop would overwrite the name with 12.
  await page.getByPlaceholder('请输入姓名').first().fill('李小鹿')
  studyRecords(server.db).profiles.set(402001, { fields: { name: '另一台手机' }, submittedAt: 1 })
  await tap(page, '提交资料')
  // A locator searches the page again at each use, so this one also works after the reload and
  // when the form switches between the two versions.
  const name = getTopPage(page).getByPlaceholder('请输入姓名').first()
  await expect(name).toHaveValue('另一台手机')
  expect(await getToasts()).toContain(STANDS)
  await page.reload()
  await tap(page, '查看我填写的')
  await expect(name).toHaveValue('李小鹿')
  await expect(name).toBeDisabled()
  await tap(page, '不需要了')
  await expect(name).toHaveValue('另一台手机')
  // The student's own version was kept under this key, which is how it survived the reload.
  // Dismissing it has to remove the key.
  expect(await page.evaluate(() => localStorage.getItem('unsent:1001:profile:402'))).toBeNull()
})

for (const [what, call, look, taps] of [
  ['a homework', 'deleteCirclePost', 'postDetails', ['⋯', /^删除作业/]],
  ['a comment', 'deleteCircleReply', 'commentDetail', ['更多', /^屏蔽评论/]],
] as const)
  test(`${what} that went with a lost answer is gone`, async ({ startApp, server, getToasts }) => {
    const page = await startApp({
      path: `/pages/zarvic/record/Index?${ME}&recordId=600267&recordType=COURSE`,
      user: 'main',
    })
    for (const name of taps) await tap(page, name)
    server.overrideResponse(call, { dropResponse: true })
    // Without this failure, the app could look up whether the deletion worked, and the result
    // would not be in doubt.
    server.overrideResponse(look, { status: 500 })
    await tap(page, /^确认/)
    await expect.poll(getToasts).toContain('网络异常，暂时不知道是否处理成功，请稍后再试')
    await tap(page, /^确认/)
    await expect.poll(async () => (await getToasts()).at(-1)).toMatch(/^已(删除作业|屏蔽评论)$/)
    // The second confirmation ends in success without a second deletion request.
    expect(getSentFields(server, call)).toHaveLength(1)
  })
