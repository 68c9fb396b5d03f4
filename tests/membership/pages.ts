/*
 * Lists two sales pages with their expected texts; the `s` flag lets `.*` run across line breaks.
 */
import { definePages } from '../support/definePages.ts'

export default definePages([
  {
    path: '/pages/home/becomeVip/becomeVip?columnId=12&courseId=2011&teacher=1',
    expectedText: /一家人的餐桌.*购买本专栏/s,
  },
  {
    path: '/pages/profile/vipAndColumnPage/VipAndColumnPage?type=VIP',
    expectedText: /立即支付（¥[\d.]+\/终身）/,
    user: 'learner',
  },
])
