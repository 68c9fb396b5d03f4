import type { Page } from '@playwright/test'
import { users, getSeedUser } from '../../server/core/users.ts'
import { createPhoto, pickFiles } from '../support/album.ts'
import { expect, test } from '../support/app.ts'
import { logIn } from '../support/logIn.ts'
import {
  getButtonAnywhere,
  tapBack,
  getTopPage,
  payInSheet,
  tapAnywhere,
  expectText,
  getSentFields,
} from '../support/pageActions.ts'
import { ALBUM_ALLOWED } from '../support/pictures.ts'
import { profilePage } from '../support/routes.ts'
import { NEW_BUYER } from '../training/newPeople.ts'

/** The forms that end in a purchase, and the links that friends send. */

test.use({ contextOptions: { reducedMotion: 'reduce' } })

const CLASS = profilePage('offlineSignUp/OfflineSignUp?payType=1014&activityId=501&strategyId=5&promoteId=1001')
const FULL_NAME = '阿不都热合曼·买买提江·艾力'
const name = (page: Page) => getTopPage(page).getByRole('textbox', { name: '姓名' })

const FORMS: Array<[what: string, path: string, fill: (page: Page) => Promise<unknown>]> = [
  ['a class', CLASS, (page) => name(page).fill(NEW_BUYER.name)],
  [
    'a camp',
    profilePage('addPeers/AddPeers?id=81'),
    (page) => page.getByPlaceholder('本人真实姓名').fill(NEW_BUYER.name),
  ],
  ['a retraining', profilePage('ticketSignUp/TicketSignUp?activityId=501'), (page) => name(page).fill(NEW_BUYER.name)],
  [
    'an exam',
    profilePage('examRegistration/practicalClass/addRegInfo?certExamId=1'),
    async (page) => {
      await pickFiles(page, () => tapAnywhere(page, '上传一寸照片'), createPhoto('face'))
      await getTopPage(page).getByAltText('上传一寸照片').waitFor()
    },
  ],
]
for (const [what, path, fill] of FORMS)
  test(`the form of ${what} asks before it drops what was filled in`, async ({ startApp }) => {
    const page = await startApp({ path, user: 'newcomer', localStorage: ALBUM_ALLOWED })
    await fill(page)
    await tapBack(page)
    await expect(page.getByRole('alertdialog')).toContainText('不会保留')
    await tapAnywhere(page, '继续填写')
    await tapBack(page)
    await tapAnywhere(page, '离开')
    await expect(page).toHaveURL(/index\/Index/)
  })

test('a class is signed up for under the whole name, without the child who stays at home after all; a refusal and a cancelled payment leave the form filled in', async ({
  startApp,
  server,
  getToasts,
}) => {
  test.slow()
  const page = await startApp({ path: CLASS, user: 'newcomer' })
  await page.getByRole('switch').click()
  await page.getByRole('group', { name: '孩子信息' }).getByLabel('姓名').fill('苏豆')
  await page.getByRole('switch').click()
  await name(page).fill('阿不都热合曼•买买提江·艾力')
  await getTopPage(page).getByRole('textbox', { name: '身份证号' }).fill(NEW_BUYER.idCard)
  async function pay() {
    await tapAnywhere(page, '立即支付')
    await page.getByRole('dialog', { name: 'Velmora会员协议' }).locator('footer button').click({ timeout: 20_000 })
  }
  server.overrideResponse('CreateOrder', { code: 1, msg: '系统繁忙' })
  await pay()
  await tapAnywhere(page, '同意')
  await page.getByRole('dialog', { name: '确认支付' }).getByRole('button', { name: '立即支付' }).click()
  await expect.poll(getToasts).toContain('系统繁忙')
  await pay()
  await payInSheet(page, '同意', '取消支付')
  await expectText(page, '报名失败')
  await tapAnywhere(page, '重新购买')
  await expect(name(page)).toHaveValue(FULL_NAME)
  const [order] = getSentFields(server, 'CreateOrder')
  expect(order).toMatchObject({ name: FULL_NAME, companionType: '', companionName: '' })
})

test('a place that was booked without an answer is never called closed', async ({ startApp, server, getToasts }) => {
  const page = await startApp({
    path: profilePage('offlineSignUp/OfflineSignUp?payType=1017&activityId=501&strategyId=5'),
    user: 'main',
  })
  server.overrideResponse('FreeConvertibility', { dropResponse: true })
  const mend = server.overrideResponse('IntroducePage', { dropRequest: true }, Infinity)
  await tapAnywhere(page, '免费兑换')
  await expect.poll(getToasts).toContain('网络异常，暂时不知道是否报名成功，请稍后再试')
  mend()
  await page.reload()
  await expect(page.getByRole('alertdialog')).toContainText(/您已报名，报名人：陆晓雯，身份证号：\d{6}\*/)
  await tapAnywhere(page, '知道了')
  await expect(page).toHaveURL(/TicketsManage/)
})

const LINKS: Array<[what: string, path: string, shows: string, knows: string]> = [
  [
    'exam',
    profilePage('examRegistration/practicalClass/index?id=1&promoteId=1008&isShare=1'),
    '立即报名',
    'promoteId=1008',
  ],
  ['camp', profilePage('landingTraining/LandingTraining?id=81&promoteId=1008'), '立即购买', 'promoteId=1008'],
  ['electronic ticket', profilePage('ticketDetail/TicketDetail?id=201&promoteId=1008'), '立即报名', 'promoteId=1008'],
  [
    'class',
    profilePage('offlineOpen/OfflineOpen?activityId=501&strategyId=5&promoteId=1001'),
    '立即报名',
    'promoteId=1001',
  ],
  ['sign-in', profilePage('offlineSignIn/OfflineSignIn?activityId=502&activityType=1'), '返回首页', 'activityId=502'],
]
for (const os of ['android', 'ios'] as const)
  test.describe(`on ${os}`, () => {
    test.use({ os })
    for (const [what, path, shows, knows] of LINKS)
      for (const who of ['a guest', 'an expired login'])
        test(`the ${what} of a link is still there after the login of ${who}`, async ({ startApp, server }) => {
          const page = await startApp({ path, user: who === 'a guest' ? undefined : 15 })
          users(server.db).tokens.clear()
          if (who !== 'a guest') await page.reload()
          // Some show themselves first, and ask with their button.
          await expect
            .poll(async () => page.url().includes('AppLogin') || getButtonAnywhere(page, shows).isVisible())
            .toBe(true)
          if (!page.url().includes('AppLogin')) await tapAnywhere(page, shows)
          await expect(page).toHaveURL(/AppLogin/)
          await logIn(page, server, getSeedUser(server.db, 'newcomer').telephone)
          await expect(page).toHaveURL(new RegExp(knows))
          await expect(getButtonAnywhere(page, shows)).toBeVisible()
        })
  })
