import { users } from '../../server/core/users.ts'
import { orders } from '../../server/database/payment/orders.ts'
import { appRelease } from '../../server/database/start/release.ts'
import { expect, test } from '../support/app.ts'
import { logIn } from '../support/logIn.ts'
import { tapAnywhere, getSection } from '../support/pageActions.ts'

/** A member's whole way in one go: into the app, to a course, and through the purchase of the next one. */

const HOMEWORK =
  '昨晚我们九点关了大灯，只留一盏小夜灯，先洗澡，再讲两个短故事。孩子自己把小熊盖好被子，说它也困了。我坐在床边没有看手机，十来分钟后他睡着了，比前几天早了半个多小时。今天准备把水杯提前放到床头，少一趟来回，也少一个不睡的理由。'

for (const os of ['android', 'ios'] as const) {
  test.describe(`on ${os}`, () => {
    test.use({ os })

    test('from the icon to a course that is paid for', async ({ startApp, server }) => {
      test.slow()
      appRelease(server.db).iosVersion = '99.0.0' // newer than this app: nothing is paid in coins
      const user = users(server.db).all[2]
      const { beans, telephone } = user
      const page = await startApp()

      if (os === 'android') await logIn(page, server, telephone) // iOS lets guests look around
      await page.getByRole('dialog', { name: '今日推荐' }).getByRole('button', { name: '关闭' }).click()
      await getSection(page, '今晚就能用的课').getByRole('button', { name: '睡前一小时' }).click()
      await tapAnywhere(page, '播放视频')
      await expect
        .poll(() => page.getByLabel('课程视频').evaluate((film: HTMLVideoElement) => film.currentTime))
        .toBeGreaterThan(0)

      await tapAnywhere(page, '写作业')
      if (os === 'ios') {
        await logIn(page, server, telephone)
        await expect(page.getByRole('button', { name: '联系助教' })).toBeVisible() // the course knows its reader now
        await tapAnywhere(page, '写作业')
      }
      await page.getByPlaceholder('不能低于100字').fill(HOMEWORK)
      await tapAnywhere(page, '提交')
      await page.getByRole('heading', { name: '学员作业' }).scrollIntoViewIfNeeded()
      await expect(page.getByText(HOMEWORK.slice(0, 20))).toBeVisible()
      await tapAnywhere(page, '返回')

      await getSection(page, '名师专栏').getByRole('button', { name: '顾以宁' }).click()
      await page.getByRole('button', { name: '拉肚子时，先补水再说别的' }).first().click()
      for (const answer of ['取消支付', '确认支付']) {
        await tapAnywhere(page, /单篇购买/)
        await expect(page.getByText('本次支付可使用健康豆抵扣：¥9.95')).toBeVisible()
        await tapAnywhere(page, '立即支付')
        await tapAnywhere(page, answer)
        await expect(page.getByText(answer === '取消支付' ? '支付未完成' : '购买成功').first()).toBeVisible()
      }
      await page.getByRole('dialog', { name: '购买成功' }).getByRole('button', { name: '关闭' }).click()
      for (const again of [false, true]) {
        if (again) await page.reload()
        await expect(page.getByRole('button', { name: /专栏购买/ })).toBeVisible()
        await expect(page.getByRole('button', { name: /单篇购买/ })).toHaveCount(0)
      }
      expect(orders(server.db).map(({ state }) => state)).toEqual(['closed', 'paid'])
      expect(user.beans).toBe(beans - 995)
    })
  })
}
