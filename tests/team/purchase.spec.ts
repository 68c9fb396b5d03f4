/**
 * A user buys a team column, and studies one of its courses. On Android, users pay with money in another app. On iOS,
 * they pay with coins in the app.
 */

import type { Page } from '@playwright/test'
import { DAY } from '../../server/core/time.ts'
import { getSeedUser } from '../../server/core/users.ts'
import { getTeamAccessRecords } from '../../server/database/team/access.ts'
import { expect, test } from '../support/app.ts'
import { getButtonOnScreen, getSentFields, tapOnScreen } from '../support/pageActions.ts'

const BUYER = 'learner'
const SPORT_COLUMN_ID = '32'
const ROPE_COURSE_TITLE = '跳绳，从一个到一百个'
const ROPE_COURSE_ID = '7202'

/** The `ITEM_TYPE` of courses of team columns. */
const TEAM_COURSE_TYPE = '16'

/** What all beans of the user are worth in yuan. The user pays a part of the price with them. */
const BEANS_IN_YUAN = '33.90'

/** A valid homework. The text is repeated, because homework needs at least 100 characters. */
const HOMEWORK = '今晚全家在客厅跟着拍手的节奏跳了二十下，孩子第一次连着跳过了三个。'.repeat(4)

const BUY_BUTTON = /立即购买/

/** The button in the pay sheet. On iOS, it takes the coins immediately. On Android, it opens the payment app. */
const PAY_BUTTON = '立即支付'
const START_LEARNING_BUTTON = '去学习'
const REVERSE_LIST_BUTTON = '倒序'

/** The endpoints have different names for the id of the column. They call beans `integral`. */
const purchaseCases = [
  {
    os: 'android',
    endpoint: 'generateOrderNO',
    expectedFields: { columnId: SPORT_COLUMN_ID, buyType: 'TEAM', integral: BEANS_IN_YUAN },
  },
  {
    os: 'ios',
    endpoint: 'buyRightnow',
    expectedFields: { teacId: SPORT_COLUMN_ID, buyType: '2', integral: BEANS_IN_YUAN },
  },
] as const

/** Cancels the payment in the payment app, returns to the column, and pays at the second attempt. */
async function cancelAndPayAgain(page: Page) {
  await tapOnScreen(page, '取消支付')
  await tapOnScreen(page, '返回详情') // On the page that shows the result.
  await expect(page).toHaveURL(new RegExp(`TeamPurchase\\?columnId=${SPORT_COLUMN_ID}`))
  await tapOnScreen(page, BUY_BUTTON)
  await tapOnScreen(page, PAY_BUTTON)
  await tapOnScreen(page, '确认支付') // In the payment app.
}

for (const { os, endpoint, expectedFields } of purchaseCases) {
  test.describe(os, () => {
    test.use({ os })

    test('a user buys a team column, and listens to a course', async ({ startApp, server }) => {
      test.slow()
      const page = await startApp({ path: '/pages/team/teamNoPay/TeamNoPay', user: BUYER })

      await test.step('buy the column', async () => {
        await tapOnScreen(page, /亲子运动队/)
        await tapOnScreen(page, BUY_BUTTON)
        await expect(page.getByText('90天', { exact: true })).toBeVisible()
        await tapOnScreen(page, PAY_BUTTON)
        if (os === 'android') await cancelAndPayAgain(page)
        await tapOnScreen(page, START_LEARNING_BUTTON)
        expect(getSentFields(server, endpoint).at(-1)).toMatchObject(expectedFields)
        await expect(page.getByText('90天后过期')).toBeVisible()
      })

      await test.step('listen to a course, and reverse the order in which the player continues', async () => {
        await tapOnScreen(page, `播放${ROPE_COURSE_TITLE}`)
        await expect(getButtonOnScreen(page, `暂停${ROPE_COURSE_TITLE}`)).toBeVisible()
        await tapOnScreen(page, REVERSE_LIST_BUTTON)
        await expect(page.getByRole('heading', { level: 2 }).first()).toHaveText(/第一阶段/) // "Stage one".
        await expect
          .poll(() => getSentFields(server, 'audioPlayNext').at(-1))
          .toMatchObject({ type: TEAM_COURSE_TYPE, id: ROPE_COURSE_ID, order: 'asc' })
      })

      await test.step('open the page of the course', async () => {
        await tapOnScreen(page, /^跳绳.*人学习$/)
        await expect(page).toHaveURL(new RegExp(`TeamDetail\\?courseId=${ROPE_COURSE_ID}&order=asc`))
      })
    })

    test('homework appears below its course', async ({ startApp, server }) => {
      getTeamAccessRecords(server.db).push({
        orderId: 1,
        userId: getSeedUser(server.db, BUYER).userId,
        columnId: Number(SPORT_COLUMN_ID),
        expiresAt: Date.now() + DAY,
      })
      const page = await startApp({ path: `/pages/team/teamDetail/TeamDetail?courseId=${ROPE_COURSE_ID}`, user: BUYER })
      await tapOnScreen(page, '写作业') // "Write homework".
      await page.getByPlaceholder('不能低于100字').fill(HOMEWORK)
      await tapOnScreen(page, '提交') // "Submit".
      await expect(page).toHaveURL(/TeamDetail/)
      await page.getByRole('heading', { name: '热门评论' }).scrollIntoViewIfNeeded()
      await tapOnScreen(page, '查看更多') // "Show more".
      await expect(page.getByText(HOMEWORK)).toBeVisible()
    })
  })
}
