/** Users who want to repeat a training buy an electronic ticket for a refresher course. */

import { ORDER_TYPE } from '../../src/services/payCodes.ts'
import { ASSISTANT_ID, assistants } from '../../server/database/training/assistants.ts'
import { REFRESHER_ID } from '../../server/training/refresherCourses.ts'
import { expect, test, WITHOUT_ANIMATIONS } from '../support/app.ts'
import { createDeferred } from '../support/deferred.ts'
import {
  getButtonOnScreen,
  getSentFields,
  getTopPage,
  readLocalStorage,
  tapOnScreen,
  tapBack,
} from '../support/pageActions.ts'
import { NEW_BUYER } from './newPeople.ts'
import { electronicTicketPage } from './routes.ts'

test.use(WITHOUT_ANIMATIONS)

/** The assistant whose link the user opens. */
const PROMOTER_ID = ASSISTANT_ID.XU_XIANGYANG

/** The assistant whom the user chooses in the form. */
const chosenAssistant = assistants.find(({ name }) => name === '魏然')!

test('a user buys a ticket through the link of an assistant, after they have canceled the first payment', async ({
  startApp,
  server,
  getToasts,
}) => {
  test.slow()
  const path = `${electronicTicketPage(REFRESHER_ID.ON_SALE)}&promoteId=${PROMOTER_ID}`
  const page = await startApp({ path, user: 'newcomer' })

  await test.step('submit the form for the buyer without an assistant', async () => {
    await tapOnScreen(page, '立即报名')
    await page.getByLabel('学员姓名').fill(' 买买提•艾力') // The form removes the space and corrects the dot.
    await page.getByLabel('学员电话').fill('852-61234567')
    await page.getByLabel('身份证号').fill(NEW_BUYER.idCard)
    await tapOnScreen(page, '提交')
    await expect.poll(getToasts).toContain('请选择助教老师')
  })

  await test.step('search for an assistant', async () => {
    await page.getByRole('button', { name: '助教老师' }).click()
    await page.getByRole('searchbox').fill('魏 然') // The search ignores the space.
    await page.getByRole('searchbox').press('Enter')
    await expect(page.getByRole('radio')).toHaveCount(1)
    await page.getByRole('radio', { name: chosenAssistant.name }).check()
    await tapOnScreen(page, '确认')
  })

  await test.step('cancel the payment', async () => {
    await tapOnScreen(page, '提交') // Opens WeChat, which is the only method of payment for these tickets.
    await tapOnScreen(page, '取消支付')
    await expect(getTopPage(page)).toContainText('支付失败')
    expect(getSentFields(server, 'payTicket')).toMatchObject([
      { name: '买买提·艾力', parentId: String(PROMOTER_ID), professorId: String(chosenAssistant.id) },
    ])
    // The form has removed the ticket that the previous page had stored for it.
    expect(await readLocalStorage(page, 'ticketAdmin')).toBeNull()
  })

  await test.step('pay for the same order', async () => {
    await tapBack(page)
    await expect(getTopPage(page)).toContainText('助教老师魏然等待支付')
    await tapOnScreen(page, '去支付')
    await tapOnScreen(page, '确认支付')
    await expect(getTopPage(page)).toContainText('支付成功')
    const orderType = String(ORDER_TYPE.ACTIVITY) // The API's type for electronic tickets.
    const payments = getSentFields(server, 'callWeixin')
    expect(payments).toMatchObject([{ type: orderType, promoteId: String(PROMOTER_ID) }, { type: orderType }])
    expect(payments[1]).not.toHaveProperty('promoteId') // The order already contains the promoter.
  })

  await test.step('see that a refund is possible', async () => {
    // Without the query, only the hash would change, and the browser wouldn't load the app again.
    await page.goto(`${server.url}/?reload#${electronicTicketPage(REFRESHER_ID.ON_SALE)}`)
    await expect(getButtonOnScreen(page, '申请退票')).toBeVisible()
  })
})

test('a user can apply for a refund again if the request was lost, and succeeds even if the response is empty', async ({
  startApp,
  server,
  getToasts,
}) => {
  const page = await startApp({ path: electronicTicketPage(REFRESHER_ID.BOUGHT), user: 'main' })
  await tapOnScreen(page, '申请退票')
  await page.getByLabel('退票原因').fill('临时 出差') // The form removes the space.

  await test.step('lose the request', async () => {
    // Every request is lost until `restoreNetwork` is called.
    const restoreNetwork = server.overrideResponses('refundTicket', { dropRequest: true })
    await tapOnScreen(page, '提交')
    await expect.poll(getToasts).toContain('网络异常，还没有提交成功，请再试一次')
    restoreNetwork()
  })

  await test.step('receive an empty response', async () => {
    await page.route('**/refundTicket', async (route) => {
      await route.fetch()
      await route.fulfill({ json: { code: 0, msg: '', data: null } })
    })
    await tapOnScreen(page, '提交')
    await expect(getTopPage(page)).toContainText('退票申请已提交')
    expect(getSentFields(server, 'refundTicket').at(-1)).toMatchObject({ reason: '临时出差' })
  })

  await tapOnScreen(page, '完成')
  await expect(getButtonOnScreen(page, '退票中')).toBeVisible()
})

test('the buttons of a bought ticket appear together, so that none of them moves', async ({
  page,
  startApp,
  server,
}) => {
  const lodgingResponse = createDeferred()
  await page.route('**/accMeal/config', async (route) => {
    await lodgingResponse.promise
    await route.continue()
  })
  await startApp({ path: electronicTicketPage(REFRESHER_ID.BOUGHT), user: 'main' })
  await expect(getTopPage(page)).toContainText('陆晓雯') // The ticket itself has loaded.
  await expect(getButtonOnScreen(page, '申请退票')).toBeHidden()
  lodgingResponse.resolve()
  await expect(getButtonOnScreen(page, '住宿餐费报名')).toBeVisible()
  await expect(getButtonOnScreen(page, '申请退票')).toBeVisible()

  await test.step('without a response about the lodging, there is only the refund button', async () => {
    server.overrideResponses('accMeal/config', { dropRequest: true })
    await page.reload()
    await expect(getButtonOnScreen(page, '申请退票')).toBeVisible()
    await expect(getButtonOnScreen(page, '住宿餐费报名')).toBeHidden()
  })
})
