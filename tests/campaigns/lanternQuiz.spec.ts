/** The lantern quiz has three questions. Their right answers are 汤圆, 牙齿 and 两小时. */

import type { Page } from '@playwright/test'
import { CAMPAIGN_ID } from '../../server/campaigns/drawCampaignSeeds.ts'
import { expect, test, WITHOUT_ANIMATIONS } from '../support/app.ts'
import { getTopPage, readLocalStorage, tap, tapBack } from '../support/pageActions.ts'
import { confirmShare, QUIZ_SHARE, STORAGE_KEY } from './campaignActions.ts'

const QUIZ_PATH = `/pages/grow/lanternFestival/LanternFestival?activityId=${CAMPAIGN_ID.OPEN_QUIZ}`

/**
 * The code of the first ticket that the server creates during the test: `111` stands for this quiz, and 30 other users
 * already have a ticket.
 */
const NEW_TICKET_CODE = '11100031'

test.use(WITHOUT_ANIMATIONS)

/**
 * Looks only in the top page, since pages below it may still be in the document.
 */
const getOption = (page: Page, name: string) => getTopPage(page).getByRole('radio', { name })
const getWrongAnswerTitle = (page: Page) => getTopPage(page).getByText('抱歉，本题作答错误')

/**
 * The last question has no next one, so its caller passes `提交`.
 */
async function answerQuestion(page: Page, option: string, button: '下一题' | '提交' = '下一题') {
  await getOption(page, option).click()
  await tap(page, button)
}

/**
 * The questions can only be answered after the notice that follows the first tap is confirmed.
 */
async function openQuestions(page: Page) {
  await tap(page, '去答题')
  await tap(page, '已知晓')
}

test('after a wrong answer, the user has to share the quiz for another attempt', async ({ startApp }) => {
  const page = await startApp({ path: QUIZ_PATH, user: 'main' })
  await openQuestions(page)

  await test.step('leaving the questions requires a confirmation', async () => {
    // `tapBack` only opens the confirmation here. Choosing to continue keeps the user on the first
    // question for the next step.
    await tapBack(page)
    await tap(page, '继续作答')
  })

  await test.step('a canceled share gives no attempt', async () => {
    // 饺子 is wrong, as the first answer is 汤圆. The mistake shows only after the button is tapped.
    await answerQuestion(page, '饺子')
    await tap(page, '去分享')
    await tap(page, '取消')
    // The message must still be there, because the next step shares from it.
    await expect(getWrongAnswerTitle(page)).toBeVisible()
  })

  await test.step('after a share, the user can select another option', async () => {
    await tap(page, '去分享')
    await tap(page, '微信')
    await confirmShare(page)
    await expect(getWrongAnswerTitle(page)).toHaveCount(0)
    // The rejected option stays locked, so the new attempt needs another one.
    await expect(getOption(page, '饺子')).toBeDisabled()
  })

  await test.step('the share counts for one attempt only', async () => {
    await answerQuestion(page, '馒头')
    await expect(getWrongAnswerTitle(page)).toBeVisible()
    // The second mistake has used up the share, so the stored state is back to not shared and the
    // user would have to share again.
    expect(await readLocalStorage(page, STORAGE_KEY.QUIZ_SHARE)).toBe(QUIZ_SHARE.NOT_SHARED)
  })

  await test.step('the user can leave the questions and start again', async () => {
    await page.goBack() // The dialog covers the back button of the page.
    await openQuestions(page)
    await expect(getOption(page, '汤圆')).toBeVisible()
  })
})

test('a user who has answered everything correctly gets a ticket, even if requests fail at first', async ({
  startApp,
  server,
  getToasts,
}) => {
  test.slow() // Answers the quiz, and repeats several failed requests.
  const page = await startApp({ path: QUIZ_PATH, user: 'main' })
  await openQuestions(page)
  await answerQuestion(page, '汤圆')
  await answerQuestion(page, '牙齿')

  await test.step('if the result could not be sent, leaving the questions requires a confirmation', async () => {
    // Only the next response fails, so a later tap on the same button can send the result.
    server.overrideNextResponse('saveTopicStatus', { status: 500 })
    await answerQuestion(page, '两小时', '提交')
    await expect.poll(getToasts).toContain('HTTP:状态码异常！')
    // The result isn't saved yet, so going back must still ask. The user stays on the last
    // question, where the next step submits again.
    await tapBack(page)
    await tap(page, '继续作答')
  })

  await test.step('if the server sends no ticket, the user sees an error and can try again', async () => {
    // The result is now saved, and only the ticket is missing. An empty answer leads to the app's
    // general message, while a rejection with a code shows the server's own text.
    server.overrideNextResponse('getAnswerTicket', { data: {} })
    await tap(page, '提交')
    await expect.poll(getToasts).toContain('服务器返回的数据有误，请稍后再试')
    server.overrideNextResponse('getAnswerTicket', { code: 1, msg: '服务繁忙' })
    await tap(page, '提交')
    await expect.poll(getToasts).toContain('服务繁忙')
  })

  await test.step('the start page of the quiz requests the missing ticket', async () => {
    // This time no confirmation appears, since the result has reached the server. The start page
    // then gets the ticket that the questions couldn't get.
    await tapBack(page)
    await tap(page, '立即收下')
    await expect(getTopPage(page).getByRole('cell', { name: NEW_TICKET_CODE })).toBeVisible()
  })

  await test.step('the questions show the right answers, which the user cannot change', async () => {
    await tap(page, '查看我的答题')
    // Tries to change the first answer to a wrong one. The right option must stay selected.
    await getOption(page, '月饼').click()
    await expect(getOption(page, '汤圆')).toBeChecked()
    await tap(page, '下一题')
    await tap(page, '下一题')
    // A text given as a string has to match the whole footer, so any additional button would fail
    // this check.
    await expect(getTopPage(page).locator('footer')).toHaveText('上一题') // Without a button to submit the answers.
  })
})
