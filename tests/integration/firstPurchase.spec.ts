/** A user opens the app on a new phone, watches a free course, writes homework, and buys another course. */

import type { Page } from '@playwright/test'
import { getSeedUser } from '../../server/core/users.ts'
import { getAppRelease } from '../../server/database/start/release.ts'
import { trackNewOrders } from '../payment/serverState.ts'
import { expect, test } from '../support/app.ts'
import { logIn } from '../support/logIn.ts'
import { getSection, tapOnScreen } from '../support/pageActions.ts'

/** Homework needs at least 100 characters. */
const HOMEWORK =
  '昨晚我们九点关了大灯，只留一盏小夜灯，先洗澡，再讲两个短故事。孩子自己把小熊盖好被子，说它也困了。我坐在床边没有看手机，十来分钟后他睡着了，比前几天早了半个多小时。今天准备把水杯提前放到床头，少一趟来回，也少一个不睡的理由。'

/**
 * The course costs 19.90 yuan. The user pays half of the price with beans, each worth one yuan, and half with money.
 */
const HALF_PRICE = '¥9.95'
const HALF_PRICE_CENTS = 995

/** Starts a payment, and taps `paymentButton` in the mock of the payment app. */
async function tryToBuyCourse(page: Page, paymentButton: string, expectedResult: string) {
  await tapOnScreen(page, /单篇购买/)
  await expect(page.getByText(`本次支付可使用健康豆抵扣：${HALF_PRICE}`)).toBeVisible()
  await tapOnScreen(page, '立即支付')
  await tapOnScreen(page, paymentButton)
  await expect(page.getByText(expectedResult).first()).toBeVisible()
}

for (const os of ['android', 'ios'] as const) {
  test.describe(`on ${os}`, () => {
    test.use({ os })

    test('a user starts the app, studies a free course and buys another one', async ({ startApp, server }) => {
      test.slow()
      // iPhones pay with coins while the App Store offers this version. Once it offers a newer one, they pay with
      // money, as on Android.
      getAppRelease(server.db).iosVersion = '99.0.0'
      const user = getSeedUser(server.db, 'customer')
      const { beans: beansBefore, telephone } = user
      const getNewOrders = trackNewOrders(server.db)
      const page = await startApp()

      await test.step('watches a free course', async () => {
        // On iOS, guests can use the home tab.
        if (os === 'android') await logIn(page, server, telephone)
        await page.getByRole('dialog', { name: '今日推荐' }).getByRole('button', { name: '关闭' }).click()
        await getSection(page, '今晚就能用的课').getByRole('button', { name: '睡前一小时' }).click()
        await tapOnScreen(page, '播放视频')
        const video = page.getByLabel('课程视频')
        await expect.poll(() => video.evaluate((element: HTMLVideoElement) => element.currentTime)).toBeGreaterThan(0)
      })

      await test.step('writes homework', async () => {
        await tapOnScreen(page, '写作业')
        if (os === 'ios') {
          await logIn(page, server, telephone)
          // This button appears when the page has loaded the course again, for the user who is now logged in.
          await expect(page.getByRole('button', { name: '联系助教' })).toBeVisible()
          await tapOnScreen(page, '写作业')
        }
        await page.getByPlaceholder('不能低于100字').fill(HOMEWORK)
        await tapOnScreen(page, '提交')
        await page.getByRole('heading', { name: '学员作业' }).scrollIntoViewIfNeeded()
        await expect(page.getByText(HOMEWORK.slice(0, 20))).toBeVisible()
        await tapOnScreen(page, '返回')
      })

      await test.step('cancels the payment of a course, and pays at the second attempt', async () => {
        await getSection(page, '名师专栏').getByRole('button', { name: '顾以宁' }).click()
        await page.getByRole('button', { name: '拉肚子时，先补水再说别的' }).first().click()
        await tryToBuyCourse(page, '取消支付', '支付未完成')
        await tryToBuyCourse(page, '确认支付', '购买成功')
        await page.getByRole('dialog', { name: '购买成功' }).getByRole('button', { name: '关闭' }).click()
        expect(getNewOrders().map(({ state }) => state)).toEqual(['closed', 'paid'])
        expect(user.beans).toBe(beansBefore - HALF_PRICE_CENTS)
      })

      await test.step('can still buy the whole column, but not this course, even after a reload', async () => {
        const expectOnlyColumnForSale = async () => {
          await expect(page.getByRole('button', { name: /专栏购买/ })).toBeVisible()
          await expect(page.getByRole('button', { name: /单篇购买/ })).toHaveCount(0)
        }
        await expectOnlyColumnForSale()
        await page.reload()
        await expectOnlyColumnForSale()
      })
    })
  })
}
