/**
 * A shared link contains the id of the user who has shared it, the promoter. If the user who opens the link buys
 * something, the promoter earns a reward.
 */

import { getSeedUser } from '../../server/core/users.ts'
import { expect, test, WITHOUT_ANIMATIONS } from '../support/app.ts'
import { getSentFields, getTopPage, readLocalStorage, tapOnScreen, tapContaining } from '../support/pageActions.ts'

test.use(WITHOUT_ANIMATIONS)

/** Pages below `/pages`, one for each part of the code that reads the promoter from a link. */
const SHARED_PAGES = [
  'index/Index',
  'shop/Shop',
  'shoping/shopDetail/ShopDetail?id=101',
  'home/courseDetail/CourseDetail?courseId=2001',
  'home/zarvicTrainingList/ZarvicTrainingList?id=1',
  'home/MonthlyFocusDetail/MonthlyFocusDetail?type=course',
  'home/curriculum/Curriculum?columnId=11',
  'home/teachersList/TeachersList?columnId=21&teacherId=102',
  'home/dayClassList/dayClassList',
  'home/childrenPage/ChildrenPage',
  'home/receive/Receive?courseId=2043',
  'home/wxLive/WxLive?id=1',
  'home/planDetail/PlanDetail?planId=3',
  'home/lectureTrain/LectureTrain?activityId=31',
  'team/teamPurchase/TeamPurchase?columnId=32',
  'profile/vipAndColumnPage/VipAndColumnPage?type=VIP',
  'profile/ticketDetail/TicketDetail?id=82',
  'profile/businessIntroduction/list',
  'profile/businessIntroduction/details?id=3',
  'grow/newSelfCheckDetail/NewSelfCheckDetail?ID=5004',
  'grow/friendBack/friendBack',
  'dietPlan/dietHome/DietHome',
  'dietPlan/dietDetail/DietDetail?id=501',
]

for (const sharedPage of SHARED_PAGES) {
  test(`${sharedPage} stores the promoter, and reports the promoter to the server`, async ({
    page,
    startApp,
    server,
  }) => {
    const promoterId = '2001'
    const separator = sharedPage.includes('?') ? '&' : '?'
    await startApp({ path: `/pages/${sharedPage}${separator}promoteId=${promoterId}&isShare=1`, user: 'main' })
    // With `lockFans`, the app reports whose link the user has opened.
    const getReportedIds = () => getSentFields(server, 'lockFans').map(({ recommendId }) => recommendId)
    await expect.poll(getReportedIds).toContain(promoterId)
    expect(await readLocalStorage(page, 'promoteId')).toBe(promoterId)
  })
}

test.describe('on iOS', () => {
  test.use({ os: 'ios' })

  test('a purchase from a shared link costs the buyer beans and coins, and the promoter earns beans', async ({
    page,
    startApp,
    server,
  }) => {
    test.slow()
    const promoter = getSeedUser(server.db, 'teacher')
    const buyer = getSeedUser(server.db, 'customer')
    // Balances are stored in hundredths. The column costs 129 yuan: the buyer spends all 32.60 beans, and pays the
    // other 96.40 yuan with coins.
    Object.assign(buyer, { beans: 32_60, coins: 200_00 })

    await test.step('the buyer buys the column', async () => {
      const path = `/pages/team/teamPurchase/TeamPurchase?columnId=32&promoteId=${promoter.userId}`
      await startApp({ path, user: 'customer' })
      await tapContaining(page, '立即购买')
      await tapOnScreen(page, '立即支付')
      await expect.poll(() => buyer.coins).toBe(200_00 - 96_40)
    })

    await test.step('the buyer sees the new balance and the order', async () => {
      await startApp({ path: '/pages/mine/mine', user: 'customer' })
      await tapContaining(page, '账户')
      await expect(getTopPage(page)).toContainText('103.60')
      await page.goBack()
      await tapContaining(page, '订单')
      await tapContaining(page, /亲子运动队.*32\.6 \+ ¥ 96\.4/)
      await expect(page).toHaveURL(/TeamDetail\?courseId=7201/)
    })

    // 8 of the 96.40 yuan are donated. The reward is 30 percent of the rest: 26.52 beans.
    await test.step('the promoter sees the reward', async () => {
      await startApp({ path: '/pages/mine/mine', user: 'teacher' })
      await tapContaining(page, '健康豆')
      await expect(getTopPage(page), '520 beans and the reward').toContainText('546.52')
      const reward = page.getByRole('listitem').filter({ hasText: buyer.nickName })
      await expect(reward).toContainText(/团队服务.*26\.52/)
    })
  })
})
