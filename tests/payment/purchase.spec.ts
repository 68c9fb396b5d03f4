import type { Page } from '@playwright/test'
import { bankCodes } from '../../server/payment/bank.ts'
import { users } from '../../server/core/users.ts'
import { orders, payOrder } from '../../server/database/payment/orders.ts'
import type { MockServer } from '../../server/core/mockServer.ts'
import { METHOD } from '../../src/services/payCodes.ts'
import { expect, test } from '../support/app.ts'
import { tapAnywhere, getSentFields } from '../support/pageActions.ts'

/** A teacher's course, sold alone for 19.90; the third member may use beans for half of it. */
const course = (id: number) => ({
  path: `/pages/home/courseDetail/CourseDetail?courseId=${id}`,
  user: 'customer' as const,
})
const COURSE = course(2043)
/** The page that gives way still stands for a moment. */
const buy = (page: Page, what = '单篇购买') => page.getByRole('button', { name: what }).last()
const greeting = (page: Page) => page.getByRole('dialog', { name: '购买成功' })
const SMS = '短信验证码'
/** The bank has sent its code by the time that the box asks for it. */
async function typeCode(page: Page, { db }: MockServer) {
  await page.getByPlaceholder(SMS).waitFor()
  await page.getByPlaceholder(SMS).fill([...bankCodes(db).values()].at(-1)!.code)
}

async function order(page: Page, method?: string, what?: string) {
  await buy(page, what).click()
  if (method) await page.getByRole('radio', { name: method }).click()
  await tapAnywhere(page, '立即支付')
}

test('beans and money: cancelled once, then paid, and there is nothing left to buy', async ({ startApp, server }) => {
  const page = await startApp(COURSE)
  const beans = users(server.db).all[2].beans
  await order(page)
  await expect(page.getByText('¥9.95', { exact: true }).last()).toBeVisible()
  await tapAnywhere(page, '取消支付')
  await expect(page.getByText('支付未完成')).toBeVisible()
  await order(page, '支付宝支付')
  await tapAnywhere(page, '确认支付')
  await expect(greeting(page)).toContainText('小维老师')
  await page.getByRole('button', { name: '关闭' }).click()
  await expect(buy(page, '专栏购买')).toBeVisible()
  await expect(buy(page)).toBeHidden()
  await page.reload()
  await expect(buy(page, '专栏购买')).toBeVisible()
  await expect(buy(page)).toBeHidden()
  await expect(greeting(page)).toBeHidden()
  expect(orders(server.db).map(({ state }) => state)).toEqual(['closed', 'paid'])
  expect(users(server.db).all[2].beans).toBe(beans - 995)
})

test('the whole column costs a learner less, and opens its courses', async ({ startApp, server }) => {
  const page = await startApp(COURSE)
  await order(page, undefined, '专栏购买')
  await tapAnywhere(page, '确认支付')
  await expect(greeting(page)).toBeVisible()
  await expect(buy(page, '专栏购买')).toBeHidden()
  await expect(buy(page)).toBeHidden()
  expect(orders(server.db)[0]).toMatchObject({ kind: 'column', subject: 21, price: 9900, state: 'paid' })
})

test('the pay sheet closes with its order', async ({ startApp, getToasts }) => {
  const page = await startApp({ path: '/pages/profile/myNewTickets/MyNewTickets?id=87&type=purchase', user: 'main' })
  await page.clock.install()
  await page.reload()
  await tapAnywhere(page, '去支付')
  const sheet = page.getByRole('dialog', { name: '确认支付' })
  await expect(sheet).toBeVisible()
  await page.clock.runFor(31 * 60_000)
  await expect(sheet).toBeHidden()
  await expect.poll(getToasts).toContain('订单已关闭')
})

test('a bank card is bound and pays, after a wrong code', async ({ startApp, server }) => {
  const page = await startApp(COURSE)
  await order(page, '快捷支付')
  await page.getByRole('button', { name: '新增银行卡支付' }).click()
  const card = {
    姓名: ' 买买提•艾力',
    身份证号: '110101199003071000',
    银行卡号: '6222021234567890123',
    银行预留手机号: '138 0000 1111',
  }
  for (const [field, text] of Object.entries(card)) await page.getByPlaceholder(`请输入${field}`).fill(text)
  await page.getByRole('checkbox').click({ position: { x: 10, y: 20 } }) // beside the link
  await tapAnywhere(page, '确认绑卡')
  await expect(page.getByText('身份证号码格式不正确')).toHaveCount(2)
  await page.getByPlaceholder('请输入身份证号').fill('11010119900307109X')
  await expect(page.getByPlaceholder('请输入银行卡号')).toHaveValue('6222 0212 3456 7890 123')
  await tapAnywhere(page, '确认绑卡')
  await typeCode(page, server)
  await tapAnywhere(page, '提交')
  await expect(page.getByRole('button', { name: '工商银行（**** 0123）' })).toHaveAttribute('aria-pressed', 'true')
  expect(getSentFields(server, 'saveCardConfirm').at(-1)).toMatchObject({
    userName: '买买提·艾力',
    cardNumber: '6222021234567890123',
    telephone: '13800001111',
  })

  for (const right of [false, true]) {
    await tapAnywhere(page, '确认支付')
    await (right ? typeCode(page, server) : page.getByPlaceholder(SMS).fill('0'))
    await tapAnywhere(page, '提交')
    await expect(page.getByText(right ? '支付成功' : '短信验证码错误')).toBeVisible()
  }
  await expect(greeting(page)).toBeVisible()
  await expect(buy(page)).toBeHidden()
})

test('the app is closed at the cash desk, and the money is found at the next start', async ({ startApp, server }) => {
  const page = await startApp(COURSE)
  await order(page)
  await expect(page.getByText('确认支付')).toBeVisible()
  payOrder(server.db, orders(server.db)[0], METHOD.WECHAT)
  await page.goto(`${server.url}/?later#/pages/agreement/agreement`)
  await expect(page.getByText('刚才的订单已经付款成功')).toBeVisible()
  await tapAnywhere(page, '去查看')
  await expect(greeting(page)).toBeVisible()
  await expect(buy(page)).toBeHidden()
})

test('the sheet takes no tap while it slides in, and news of a lost answer names its own course', async ({
  startApp,
  server,
  getToasts,
}) => {
  const page = await startApp(COURSE)
  const slowly = await page.addStyleTag({ content: '.veil, .veil .box { transition-duration: 600s !important }' })
  await buy(page).click()
  const sheet = page.getByRole('dialog', { name: '确认支付' })
  await expect(sheet.getByRole('radio').first()).toBeAttached()
  await page.addStyleTag({
    content: '.bottom-enter-active .box { transform: none !important; transition: none !important }',
  })
  const pay = (await sheet.getByRole('button', { name: '立即支付' }).boundingBox())!
  await page.touchscreen.tap(pay.x + pay.width / 2, pay.y + pay.height / 2)
  await page.touchscreen.tap(100, 100)
  expect(await page.locator('.veil.bottom-enter-active').count()).toBe(1)
  await slowly.evaluate((style: HTMLElement) => {
    style.remove()
    document.getAnimations().forEach((one) => one instanceof CSSTransition && one.finish())
  })

  await tapAnywhere(page, '立即支付')
  const lost = ['/channel/notice', '/orderPayQuery'].map((path) =>
    server.overrideResponse(path, { dropRequest: true }, Infinity),
  )
  await tapAnywhere(page, '确认支付')
  const title = orders(server.db)[0].title
  await expect(page.getByRole('alertdialog', { name: '支付结果确认中' })).toContainText(title)
  await tapAnywhere(page, '稍后再说')
  await page.goto(`${server.url}/?later#${course(2044).path}`)
  await expect(buy(page)).toBeVisible()
  await expect(page.getByRole('alertdialog'), 'once is enough').toBeHidden()
  lost.forEach((undo) => undo())
  payOrder(server.db, orders(server.db)[0], METHOD.WECHAT)

  await expect(page.getByRole('alertdialog', { name: '支付成功' })).toContainText(title, { timeout: 15_000 })
  await tapAnywhere(page, '知道了')
  await buy(page).click()
  await tapAnywhere(page, '立即支付')
  expect(await getToasts()).not.toContain('购买成功')
  await tapAnywhere(page, '确认支付')
  await expect(greeting(page)).toBeVisible()
  expect(orders(server.db)).toMatchObject([
    { subject: 2043, state: 'paid' },
    { subject: 2044, state: 'paid' },
  ])
})

test.describe('on iOS', () => {
  test.use({ os: 'ios' })
  test('coins are named, asked for and taken once; too few lead to the top-up', async ({
    startApp,
    server,
    getToasts,
  }) => {
    const page = await startApp(COURSE)
    const user = users(server.db).all[2]
    user.coins = 1989
    await buy(page, '19.90币 单篇购买').click()
    await expect(page.getByText('将从余额支付 19.90 Lumiq币')).toBeVisible()
    await tapAnywhere(page, '确认支付')
    await expect(page.getByText('当前Lumiq币余额不足，是否前去充值？')).toBeVisible()
    expect(await page.locator('#app > .toast').count(), "the server's words cover the question").toBe(0)
    await tapAnywhere(page, '取消')
    user.coins = 1990
    await buy(page).dblclick()
    await tapAnywhere(page, '确认支付')
    await expect(greeting(page)).toBeVisible()
    expect([user.coins, orders(server.db).length]).toEqual([0, 1])
    expect((await getToasts()).filter((words) => words === '购买成功')).toHaveLength(1)
  })
})
