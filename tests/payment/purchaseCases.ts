/** How a user buys each kind of product, for browser tests. */

import type { Page } from '@playwright/test'
import type { Database } from '../../server/core/database.ts'
import type { SeedUserKey } from '../../server/core/users.ts'
import { getLodgingBookings } from '../../server/training/lodgingOrders.ts'
import { acceptAgreement, payInSheet, tap, tapOnScreen, tapInPopup } from '../support/pageActions.ts'
import { NEW_BUYER } from '../training/newPeople.ts'
import { confirmInPaymentApp } from './browserSteps.ts'

export interface PurchaseCase {
  user: SeedUserKey
  prepareDatabase?(db: Database): unknown
  /** The page that sells the product. */
  path: string
  /** Goes from that page to the end of the payment in WeChat. */
  buy(page: Page): Promise<unknown>
  /**
   * The buttons to buy the product or cancel the order. They must be missing or disabled until the server knows of the
   * payment.
   */
  sellingButtons: RegExp
  /** Text that the page contains once the server knows of the payment. */
  ownedText: RegExp
  /**
   * If true, the tests look at the newest order in the list of orders, because the page of the product always offers it
   * again.
   */
  isShownInOrderList?: true
}

async function payAfterAgreement(page: Page, buyButton: RegExp) {
  await tapOnScreen(page, buyButton)
  await acceptAgreement(page)
  await tapOnScreen(page, '立即支付')
  await confirmInPaymentApp(page)
}

export const PAST_CLASS_TICKET: PurchaseCase = {
  user: 'main',
  path: '/pages/profile/ticketSignUp/TicketSignUp?activityId=501',
  async buy(page) {
    await tapOnScreen(page, '立即支付')
    await confirmInPaymentApp(page)
  },
  sellingButtons: /立即支付/,
  ownedText: /¥600\.50立即支付$/, // The page then offers the ticket again.
}

export const PURCHASES = {
  'a course': {
    user: 'customer',
    path: '/pages/home/courseDetail/CourseDetail?courseId=2043',
    buy: (page) => payInSheet(page, /单篇购买/),
    sellingButtons: /单篇购买/,
    ownedText: /专栏购买/, // The page now only sells the rest of the column.
  },
  'a column': {
    user: 'customer',
    path: '/pages/home/becomeVip/becomeVip?columnId=12&courseId=2011&teacher=1',
    buy: (page) => payAfterAgreement(page, /购买本专栏/),
    sellingButtons: /购买本专栏/,
    ownedText: /成为终身会员/, // The page now only sells the membership.
  },
  'the membership': {
    user: 'customer',
    path: '/pages/profile/vipAndColumnPage/VipAndColumnPage?type=VIP',
    buy: (page) => payAfterAgreement(page, /立即支付/),
    sellingButtons: /立即支付/,
    ownedText: /前往学习/,
  },
  'a team column': {
    user: 'learner',
    path: '/pages/team/teamPurchase/TeamPurchase?columnId=32',
    buy: (page) => payInSheet(page, /立即购买/),
    sellingButtons: /立即购买/,
    ownedText: /开始学习/,
  },
  'a training': {
    user: 'newcomer',
    path: '/pages/profile/landingTraining/LandingTraining?id=81',
    async buy(page) {
      await tapOnScreen(page, '立即购买')
      await tapOnScreen(page, '确认')
      await page.getByPlaceholder('本人真实姓名').fill(NEW_BUYER.name)
      await page.getByPlaceholder('本人身份证号').fill(NEW_BUYER.idCard)
      await payInSheet(page, '立即支付')
    },
    sellingButtons: /立即购买/,
    ownedText: /已购买|添加同行人/,
  },
  lodging: {
    user: 'main',
    prepareDatabase: (db) => getLodgingBookings(db).splice(0), // The user has lodging for this ticket in the seed data.
    path: '/pages/profile/accMealOrder/AccMealOrder?ticketId=82',
    buy: (page) => payInSheet(page, '立即支付'),
    sellingButtons: /立即支付|去支付|取消订单/,
    ownedText: /支付时间/,
  },
  'an electronic ticket': {
    user: 'newcomer',
    path: '/pages/profile/ticketDetail/TicketDetail?id=202&promoteId=1008',
    async buy(page) {
      await tapOnScreen(page, '立即报名')
      await page.getByLabel('学员姓名').fill(NEW_BUYER.name)
      await page.getByLabel('学员电话').fill('13800001015')
      await page.getByLabel('身份证号').fill(NEW_BUYER.idCard)
      await tapOnScreen(page, '提交')
      await confirmInPaymentApp(page)
    },
    sellingButtons: /立即报名|去支付|取消订单/,
    ownedText: /申请退票$/,
  },
  'a ticket for a past class': PAST_CLASS_TICKET,
  'a class': {
    user: 'newcomer',
    path: '/pages/profile/offlineOpen/OfflineOpen?activityId=502&strategyId=5&promoteId=1001',
    async buy(page) {
      await tapOnScreen(page, '立即报名')
      await tapOnScreen(page, '愿意')
      await page.getByLabel('姓名').fill(NEW_BUYER.name)
      await page.getByLabel('身份证号').fill(NEW_BUYER.idCard)
      await tapOnScreen(page, '立即支付')
      // The button is disabled for some seconds. The click waits until it is enabled.
      const agreement = page.getByRole('dialog', { name: 'Velmora会员协议' })
      await agreement.locator('footer button').click({ timeout: 20_000 })
      await payInSheet(page, '同意')
    },
    sellingButtons: /立即报名/,
    ownedText: /添加同行人/,
  },
  'an exam': {
    user: 'unpaidExaminee',
    path: '/pages/profile/examRegistration/practicalClass/index?id=1',
    async buy(page) {
      await tapOnScreen(page, '立即报名')
      await payInSheet(page, '去支付')
    },
    sellingButtons: /立即报名/,
    ownedText: /去考试/,
  },
  goods: {
    user: 'main',
    path: '/pages/shoping/shopDetail/ShopDetail?id=103',
    async buy(page) {
      await tap(page, '立即购买')
      await tapInPopup(page, '立即购买')
      await payInSheet(page, '立即支付')
    },
    sellingButtons: /立即支付|取消订单/,
    ownedText: /待发货/,
    isShownInOrderList: true,
  },
} satisfies Record<string, PurchaseCase>
