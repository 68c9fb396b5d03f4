/*
 * Plays whole purchases in the browser, from the first page to the paid order, the ticket or the
 * refund. Each test is one journey, in which later steps rely on the orders that earlier ones have
 * left on the mock server. The tests look at three things: what the page shows, which fields the
 * app has sent, and what the server has stored. They also change prices, places and responses on
 * the server between two taps, to show how the app copes with a page that is out of date. Such a
 * change has to come before the tap whose request should meet it.
 */
import { notices } from '../../server/payment/notices.ts'
import { orders } from '../../server/database/payment/orders.ts'
import { getLodging, getTraining } from '../../server/database/training/trainings.ts'
import { createPhoto, pickFiles } from '../support/album.ts'
import { expect, test } from '../support/app.ts'
import { getButtonAnywhere, getTopPage, payInSheet, tapAnywhere, getSentFields } from '../support/pageActions.ts'
import { readQrCode } from '../support/pictures.ts'
import { HER, HIM, at } from './walking.ts'

// Asks for reduced motion, as a user can in the system settings, so that the tests wait less for
// animations.
test.use({ contextOptions: { reducedMotion: 'reduce' } })

test('from the banner to a camp for two, paid at the second try, with lodging', async ({
  startApp,
  server,
  getToasts,
}) => {
  test.slow()
  const withoutPopup = { homePopupDate: '2999-01-01', appPopupOpenTimes: -1 }
  const page = await startApp({ path: '/pages/index/Index', user: 'newcomer', localStorage: withoutPopup })
  // The event is sent straight to the image, without Playwright's checks that it is visible and
  // not covered.
  await page.locator('img[src*="banner/camp-1"]').first().dispatchEvent('click')
  await tapAnywhere(page, '立即购买')
  await expect(page.getByText('请确保活动时间可出席')).toBeVisible()
  await tapAnywhere(page, '确认')

  await page.getByRole('radio', { name: '两人同行' }).check()
  await tapAnywhere(page, '立即支付')
  await expect(page.getByText('*请输入同行人姓名')).toBeVisible()
  // The spaces around the name must be gone in the order below, which is compared with `HER.name`.
  await page.getByPlaceholder('本人真实姓名').fill(` ${HER.name} `)
  await page.getByPlaceholder('本人身份证号').fill(HER.idCard)
  // This is the buyer's own number, which the order below contains as `telephone`, so the form
  // refuses it for the companion.
  await page.getByPlaceholder('同行人手机号').fill('13800001015')
  await page.getByPlaceholder('同行人真实姓名').fill(HIM.name)
  await page.getByPlaceholder('同行人身份证号').fill(HIM.idCard)
  await tapAnywhere(page, '立即支付')
  await expect.poll(getToasts).toContain('同行人手机号不能与购票人一致')
  // The spaces within the number are accepted, and are removed before the order is sent.
  await page.getByPlaceholder('同行人手机号').fill('139 0000 0000')
  await expect(getTopPage(page)).toContainText(/合计：¥3960\s*¥4760/)
  // The third argument is the button to tap in the pay sheet. Canceling there leaves an unpaid
  // order, which the next part of the test needs.
  await payInSheet(page, '立即支付', '取消支付')
  await expect(getTopPage(page)).toContainText('支付失败')
  // `entryScene` shows that the way in through the banner is remembered across all pages up to the
  // order.
  expect(getSentFields(server, 'trainingGenerateOrder')).toMatchObject([
    { ...HER, type: '2', entryScene: 'banner', telephone: '13800001015', colleaguesTelephone: '13900000000' },
  ])

  // The wait starts before the tap, because the response could otherwise arrive unnoticed. Without
  // the new status, the page would not know about the unpaid order.
  const loaded = page.waitForResponse(/getTrainingTicketUserStatus/)
  await getTopPage(page).locator('.back').click()
  await loaded
  await tapAnywhere(page, '立即购买')
  await tapAnywhere(page, '确认')
  await expect(getTopPage(page)).toContainText(/同行人信息.*顾远山.*等待支付\d+分\d+秒/)
  // The first two queries say that the order is unpaid although the user has paid, so the app has
  // to keep asking. That is why more than two queries are expected below.
  server.overrideResponse('/orderPayQuery', { data: 'NOTPAY' }, 2)
  await payInSheet(page, '去支付')

  // The page for lodging opens by itself once the payment is confirmed. The longer timeout leaves
  // room for the repeated queries.
  await page.getByRole('checkbox', { name: '第一天晚餐' }).check({ timeout: 20_000 })
  expect(getSentFields(server, '/orderPayQuery').length).toBeGreaterThan(2)
  await page.getByRole('checkbox', { name: '第一天午餐' }).check()
  await expect(getTopPage(page)).toContainText('合计：¥663.50')
  await payInSheet(page, '立即支付')
  await expect(getTopPage(page)).toContainText(/苏小满.*支付时间.*¥663.50/, { timeout: 20_000 })
  expect(getSentFields(server, 'accMeal/order/create')).toMatchObject([{ mealIds: '2,1' }])
  await getTopPage(page).locator('.back').click()
  await expect(page.getByRole('button', { name: /已购买 \(VL81-/ })).toBeDisabled()
  // The server stores cents: ¥3960 is 396,000, and ¥663.50 is 66,350. The lists must have the same
  // length, so the canceled payment has not led to a second order for the camp.
  expect(orders(server.db).filter(({ userId }) => userId === 1016)).toMatchObject([
    { kind: 'training', price: 396_000, state: 'paid' },
    { kind: 'lodging', price: 66_350, state: 'paid' },
  ])

  await startApp({ path: at('ticketsManage/TicketsManage'), user: 'newcomer' })
  await page.getByRole('tab', { name: '落地训门票' }).click()
  await expect(getTopPage(page)).toContainText('VL81-')
  await tapAnywhere(page, '查看详情')
  await expect(getTopPage(page)).toContainText(HIM.name)
})

test('an exam is ordered with its photos, and not before all of them are uploaded', async ({
  startApp,
  server,
  getToasts,
}) => {
  test.slow()
  const page = await startApp({ path: at('addPeers/AddPeers?id=72'), user: 'main' })
  // `getToasts` returns a list that can still contain earlier messages, so each call has to expect
  // a different text to prove anything.
  const refusedWith = async (words: string) => {
    await tapAnywhere(page, '立即支付')
    await expect.poll(getToasts).toContain(words)
  }
  await refusedWith('考试项目不能为空')
  await expect(page.getByRole('checkbox', { name: '家庭健康指导师（初级）' })).toBeDisabled()
  await page.getByRole('checkbox', { name: '儿童营养指导师' }).check()
  await refusedWith('区域不能为空')
  // The form scrolls to the first field that is missing, which may be far from the pay button.
  await expect(page.getByRole('button', { name: '所在区域' })).toBeInViewport()
  await page.getByRole('button', { name: '所在区域' }).click()
  // The region is confirmed as the picker suggests it. The address in the order therefore starts
  // with 北京.
  await tapAnywhere(page, '确定')
  await page.getByPlaceholder('详细地址').fill('青山路1号')
  await page.getByPlaceholder('请填写常用手机号').fill('13900000000')
  // The order matters: at the end, each uploaded photo is compared with the name at the same
  // position.
  const tiles = ['上传一寸照片', '点击上传人像面', '点击上传国徽面', '上传学历证明']
  for (const name of tiles) {
    // By now one side of the identity card is uploaded and the other is not, and the form must
    // still refuse.
    if (name === '点击上传国徽面') {
      await refusedWith('身份证不能为空')
      await expect(getButtonAnywhere(page, name)).toBeInViewport()
    }
    // Each photo contains the name of its tile as a QR code, so the test can later tell which
    // photo went where.
    await pickFiles(page, () => tapAnywhere(page, name), createPhoto(name))
    await expect(page.getByRole('img', { name })).toBeVisible()
  }

  // Every request for an upload signature is dropped until `mend` is called. The photos can't be
  // uploaded, so no order may be sent either.
  const mend = server.overrideResponse('getAliOssSignature', { dropRequest: true }, Infinity)
  await tapAnywhere(page, '立即支付')
  // The form has a button of the same name, so the search is limited to the dialog.
  await page.getByRole('dialog', { name: '确认支付' }).getByRole('button', { name: '立即支付' }).click()
  await expect.poll(getToasts).toContain('上传失败')
  expect(getSentFields(server, 'trainingGenerateOrder')).toEqual([])
  mend()

  await expect(page.getByRole('dialog')).toBeHidden()
  await payInSheet(page, '立即支付')
  await expect(getTopPage(page)).toContainText('支付成功')
  const [order] = getSentFields(server, 'trainingGenerateOrder')
  expect(order).toMatchObject({
    ticketItemIds: '22',
    address: expect.stringMatching(/^北京.+青山路1号$/),
    idCard: expect.stringMatching(/^\d{17}.$/),
  })
  const values = (JSON.parse(order.clientConfigs) as Array<{ value: string }>).map(({ value }) => value)
  expect(values.slice(0, 2)).toEqual([2, '1980-01-18'])
  // The two sides of the identity card share one value, which is itself a JSON list inside the
  // parsed JSON. Unpacked, the four addresses are in the order of `tiles`.
  const addresses: string[] = [values[2], ...JSON.parse(values[3]), values[4]]
  for (const [place, address] of addresses.entries())
    expect(await readQrCode(await (await page.request.get(address)).body())).toBe(tiles[place])
  // The page's own address is in the hash, and changing only that would not load the document
  // again. The added query makes the browser start the app afresh.
  await page.goto(`${server.url}/?later#${at('myNewTickets/MyNewTickets?id=72&type=check')}`)
  await expect(getTopPage(page)).toContainText('考试项目儿童营养指导师')
})

test('an AI ticket moves to its own pages, and a changed quote is not ordered', async ({
  startApp,
  server,
  getToasts,
}) => {
  const page = await startApp({ path: at('addPeers/AddPeers?id=96&isAdd='), user: 'main' })
  // The old address of the sign-up form leads to the form for AI courses, with its parameters kept
  // and a promoter id of 0 added.
  await expect(page).toHaveURL(/aiShortVideo\/SignUp\?id=96&isAdd=&promoteId=0$/)
  // The price depends on the companion, so there is none to show or pay until their details are
  // complete.
  await expect(getTopPage(page)).toContainText('待计算')
  await expect(getButtonAnywhere(page, '立即支付')).toBeDisabled()
  await page.getByPlaceholder('如86').fill('+1')
  await page.getByPlaceholder('同行人手机号').fill('4155550100')
  await page.getByPlaceholder('同行人真实姓名').fill(HIM.name)
  await page.getByPlaceholder('同行人身份证号').fill(HIM.idCard)
  await expect(getTopPage(page)).toContainText('合计：¥3180')
  await expect(getTopPage(page)).not.toContainText('¥2980')
  await tapAnywhere(page, '立即支付')
  // The price rises by 10,000 cents, or ¥100, while the pay sheet is open. The confirmation finds
  // ¥3280 instead of the ¥3180 shown, and closes the sheet without ordering.
  getTraining(server.db, 96).price += 10_000
  await page.getByRole('dialog', { name: '确认支付' }).getByRole('button', { name: '立即支付' }).click()
  await expect.poll(getToasts).toContain('报价已更新，请确认后再次报名')
  await expect(page.getByRole('dialog')).toBeHidden()
  await payInSheet(page, '立即支付')
  await expect(getTopPage(page)).toContainText('订单明细', { timeout: 20_000 })
  // There is exactly one order, with the new price, so the first attempt has sent none.
  expect(getSentFields(server, 'trainingGenerateOrder')).toMatchObject([
    { type: '3', colleaguesCountryCode: '1', expectedTotalPrice: '3280' },
  ])
})

test('what was shown as free and costs money leads to its order, never to a success', async ({
  startApp,
  server,
  getToasts,
}) => {
  test.slow()
  const page = await startApp({ path: at('addPeers/AddPeers?id=79'), user: 'main' })
  const camp = getTraining(server.db, 79)
  notices(server.db).late = 0 // the lodging's page loads again when the money has come
  await expect(getTopPage(page)).toContainText('合计：¥0')
  // The response has a type instead of an order. The form shows a general message and stays
  // usable, so the next tap tries again.
  server.overrideResponse('trainingGenerateOrder', { data: { type: 9 } })
  await tapAnywhere(page, '立即支付')
  await expect.poll(getToasts).toContain('暂时无法报名，请联系客服')
  // The form still shows ¥0, but the order now costs 500 cents. The app must go by the price of
  // the order and lead the user to pay it.
  camp.price = 500
  await tapAnywhere(page, '立即支付')
  await expect(page.getByRole('alertdialog')).toContainText('订单金额为¥5')
  await tapAnywhere(page, '查看订单')
  await expect(getTopPage(page)).toContainText(/订单总价￥5等待支付/)
  expect(await getToasts()).not.toContain('购买成功')
  await payInSheet(page, '去支付')

  await expect(getTopPage(page)).toContainText('合计：¥0.00', { timeout: 20_000 })
  // The same for the lodging: its form was loaded with a price of 0, and the order comes to ¥9.00.
  getLodging(camp)!.price = 900
  await tapAnywhere(page, '立即支付')
  await tapAnywhere(page, '查看订单')
  await expect(getTopPage(page)).toContainText(/订单总价¥9.00等待支付/)
  // The price has to be 0 again before the next order is placed. That order then counts as paid
  // without a pay sheet.
  getLodging(camp)!.price = 0
  await tapAnywhere(page, '取消订单')
  await tapAnywhere(page, '立即支付')
  await expect(getTopPage(page)).toContainText(/支付时间.*¥0.00/)
})

test('the chosen seat is shown, ordered and charged, and an open order for it says so to another choice', async ({
  startApp,
  server,
}) => {
  test.slow()
  const page = await startApp({ path: at('landingTraining/LandingTraining?id=92'), user: 'newcomer' })
  const choose = async (seat: string) => {
    await tapAnywhere(page, '立即购买')
    await page.getByRole('radio', { name: seat }).check()
    await tapAnywhere(page, '确定')
  }
  await choose('前排席')
  await expect(getTopPage(page)).toContainText(/门票前排席（含午宴）.*合计：¥1280/)
  await page.getByPlaceholder('本人真实姓名').fill(HER.name)
  await page.getByPlaceholder('本人身份证号').fill(HER.idCard)
  await payInSheet(page, '立即支付', '取消支付')
  await expect(getTopPage(page)).toContainText('支付失败')
  expect(getSentFields(server, 'trainingGenerateOrder')).toMatchObject([{ ticketItemIds: '12' }])

  // The status has to be loaded again before the next choice, or the app would not find the unpaid
  // order.
  const loaded = page.waitForResponse(/getTrainingTicketUserStatus/)
  await getTopPage(page).locator('.back').click()
  await loaded
  await choose('普通席')
  // The page names the seat that was ordered, 前排席, and not the one just chosen.
  await expect(getTopPage(page)).toContainText(/「前排席（含午宴）」订单还没有支付.*订单总价￥1280/)

  await tapAnywhere(page, '去支付')
  await expect(page.getByRole('dialog', { name: '确认支付' })).toBeVisible()
  await page.clock.install()
  // 31 minutes is just past the 30 minutes that an order can be paid.
  await page.clock.fastForward(31 * 60_000)
  await expect(getTopPage(page)).toContainText('订单已关闭')
  await expect(page.getByRole('dialog', { name: '确认支付' })).toBeHidden()
})

test('a seat that is gone leaves the others on sale, and its sheet stands until that is known', async ({
  startApp,
  server,
  getToasts,
}) => {
  const page = await startApp({ path: at('landingTraining/LandingTraining?id=75'), user: 'newcomer' })
  // Relies on the order of the options in the seed data: the ordinary seat first, then the front
  // row.
  const [ordinary, front] = getTraining(server.db, 75).items!
  const sheet = page.getByRole('dialog', { name: '票价选择' })
  await tapAnywhere(page, '立即购买')
  await sheet.getByRole('radio', { name: front.name }).check()
  // The seat sells out after the sheet has been drawn, so it can still be chosen there, and only
  // the server's check finds out.
  front.places = 0
  // The delay leaves time to see that the button is disabled while the check is running.
  server.overrideResponse('buyTicketCheck', { delayMs: 1000 })
  await tapAnywhere(page, '确定')
  await expect(getButtonAnywhere(page, '确定')).toBeDisabled()
  await expect.poll(getToasts).toEqual(['门票已售罄'])
  await expect(sheet).toBeHidden()
  await expect(getTopPage(page)).toContainText('132张')

  await tapAnywhere(page, '立即购买')
  await expect(sheet.getByRole('radio', { name: front.name })).toBeDisabled()
  await sheet.getByRole('radio', { name: ordinary.name }).check()
  server.overrideResponse('buyTicketCheck', { delayMs: 500 })
  await tapAnywhere(page, '确定')
  await sheet.getByRole('button', { name: '关闭' }).click()
  // Waits longer than the delay of 500 ms, so a late response would have opened the sign-up form
  // by now.
  await page.waitForTimeout(1000)
  await expect(page).toHaveURL(/LandingTraining/)
})

test('a summit ticket is upgraded by its difference; a sale begins by itself', async ({ startApp, server }) => {
  const page = await startApp({ path: at('landingTraining/LandingTraining?id=76'), user: 'main' })
  await page.getByRole('button', { name: '升级更高门票' }).click()
  // Only options that cost more than the user's ticket are offered, and here one is left.
  await expect(page.getByRole('radio')).toHaveCount(1)
  await tapAnywhere(page, '确定')
  await expect(getTopPage(page)).toContainText('补差价：¥1600')
  await payInSheet(page, '立即支付')
  await expect(getTopPage(page)).toContainText('支付成功')

  // The clock is replaced before the page loads, so that the countdown runs on it from the start.
  // Three days are more than the two that the button shows.
  await page.clock.install()
  await page.goto(`${server.url}/?later#${at('landingTraining/LandingTraining?id=84')}`)
  await expect(getButtonAnywhere(page, '购买倒计时：2天')).toBeVisible()
  await page.clock.fastForward(3 * 86_400_000)
  await expect(getButtonAnywhere(page, '立即购买')).toBeVisible()
})

test('the lodging button knows who has paid, and the check before a sign-up turns people back', async ({
  startApp,
  server,
  getToasts,
}) => {
  test.slow()
  const page = await startApp({ path: at('landingTraining/LandingTraining?id=82'), user: 'main' })
  // The number of requests so far makes each address different, so the browser loads the app again
  // instead of only changing the hash.
  const open = (address: string) => page.goto(`${server.url}/?${server.requests.length}#${at(address)}`)
  await expect(getButtonAnywhere(page, '添加同行人')).toBeVisible()
  await tapAnywhere(page, '餐宿费')
  await expect(getTopPage(page)).toContainText('单间补差')

  // The lodging of this camp is sold in the shop, so the button leads there and not to the form.
  await open('landingTraining/LandingTraining?id=73')
  await tapAnywhere(page, '住宿费')
  await expect(page).toHaveURL(/ShopDetail\?id=105$/)
  await open('accMealOrder/AccMealOrder?ticketId=74')
  await expect(getTopPage(page)).toContainText('住宿餐费暂未开放')
  await expect(getButtonAnywhere(page, '立即支付')).toBeHidden()

  await open('landingTraining/LandingTraining?id=78')
  await tapAnywhere(page, '立即购买')
  await expect(page.getByText(/请联系客服，咨询报名！\s客服电话：400/)).toBeVisible()
  // The advice to call customer service appears on the page, and no toast repeats it.
  expect(await getToasts()).toEqual([])

  await open('landingTraining/LandingTraining?id=81')
  await tapAnywhere(page, '餐宿费')
  await expect.poll(getToasts).toContain('请先支付实训营门票')
  // The page was loaded while there were places, so its button still works. The check after the
  // confirmation finds the camp sold out, and the button changes.
  getTraining(server.db, 81).places = 0
  await tapAnywhere(page, '立即购买')
  await tapAnywhere(page, '确认')
  await expect(getButtonAnywhere(page, '已售罄')).toBeDisabled()
})

test('an electronic ticket is bought through an assistant, and given back', async ({ startApp, server, getToasts }) => {
  test.slow()
  const page = await startApp({ path: at('ticketDetail/TicketDetail?id=201&promoteId=1008'), user: 'newcomer' })
  await tapAnywhere(page, '立即报名')
  // The leading space is removed, and the bullet in the name is replaced by the middle dot '·', as
  // the order below shows.
  await page.getByLabel('学员姓名').fill(' 买买提•艾力')
  await page.getByLabel('学员电话').fill('852-61234567')
  await page.getByLabel('身份证号').fill(HER.idCard)
  await tapAnywhere(page, '提交')
  await expect.poll(getToasts).toContain('请选择助教老师')
  await page.getByRole('button', { name: '助教老师' }).click()
  // A space within the name doesn't keep the search from finding 魏然.
  await page.getByRole('searchbox').fill('魏 然')
  await page.getByRole('searchbox').press('Enter')
  await expect(page.getByRole('radio')).toHaveCount(1)
  await page.getByRole('radio', { name: '魏然' }).check()
  await tapAnywhere(page, '确认')
  await tapAnywhere(page, '提交')
  await tapAnywhere(page, '取消支付')
  await expect(getTopPage(page)).toContainText('支付失败')
  // The `promoteId` of the first address arrives as `parentId`, although the user has visited the
  // page of assistants in between.
  expect(getSentFields(server, 'payTicket')).toMatchObject([
    { name: '买买提·艾力', parentId: '1008', professorId: '9020' },
  ])
  // The stored ticket is removed once the order exists, so a later sign-up can't pick it up by
  // mistake.
  expect(await page.evaluate(() => localStorage.getItem('ticketAdmin'))).toBeNull()

  await getTopPage(page).locator('.back').click()
  await expect(getTopPage(page)).toContainText(/助教老师魏然等待支付/)
  await tapAnywhere(page, '去支付')
  await tapAnywhere(page, '确认支付')
  await expect(getTopPage(page)).toContainText('支付成功')
  // There is one request for each attempt to pay. Of the second, only the type is compared.
  expect(getSentFields(server, '/callWeixin')).toMatchObject([{ type: '0', promoteId: '1008' }, { type: '0' }])

  await page.goto(`${server.url}/?later#${at('ticketDetail/TicketDetail?id=201')}`)
  await tapAnywhere(page, '申请退票')
  await page.getByLabel('退票原因').fill('临时 出差')
  // While the requests are dropped, the form keeps what was entered, so the same application can
  // be sent again after `mend`.
  const mend = server.overrideResponse('refundTicket', { dropRequest: true }, Infinity)
  await tapAnywhere(page, '提交')
  await expect.poll(getToasts).toContain('网络异常，还没有提交成功，请再试一次')
  mend()
  // The application arrives, and its answer is empty.
  await page.route('**/refundTicket', async (route) => {
    // The request really reaches the server, which stores the application. Only the response is
    // replaced, and the app must take the code 0 as a success even without data.
    await route.fetch()
    await route.fulfill({ json: { code: 0, msg: '', data: null } })
  })
  await tapAnywhere(page, '提交')
  await expect(getTopPage(page)).toContainText('退票申请已提交')
  await tapAnywhere(page, '完成')
  await expect(getButtonAnywhere(page, '退票中')).toBeVisible()
  // Takes the last request, because the attempt that failed may be recorded too. The space within
  // the reason is removed.
  expect(getSentFields(server, 'refundTicket').at(-1)).toMatchObject({ reason: '临时出差' })
})
