import { getSeedUser } from '../../server/core/users.ts'
import { expect, test } from '../support/app.ts'
import { getTopPage, tapAnywhere, readLocalStorage, tapContaining } from '../support/pageActions.ts'

test.use({ contextOptions: { reducedMotion: 'reduce' } })

/** One page for each piece of code that takes in a shared link. */
const LINKS = [
  'index/Index?',
  'shop/Shop?',
  'shoping/shopDetail/ShopDetail?id=101',
  'home/courseDetail/CourseDetail?courseId=2001',
  'home/zarvicTrainingList/ZarvicTrainingList?id=1',
  'home/MonthlyFocusDetail/MonthlyFocusDetail?type=course',
  'home/curriculum/Curriculum?columnId=11',
  'home/teachersList/TeachersList?columnId=21&teacherId=102',
  'home/dayClassList/dayClassList?',
  'home/childrenPage/ChildrenPage?',
  'home/receive/Receive?courseId=2043',
  'home/wxLive/WxLive?id=1',
  'home/planDetail/PlanDetail?planId=3',
  'home/lectureTrain/LectureTrain?activityId=31',
  'team/teamPurchase/TeamPurchase?columnId=32',
  'profile/vipAndColumnPage/VipAndColumnPage?type=VIP',
  'profile/ticketDetail/TicketDetail?id=82',
  'profile/businessIntroduction/list?',
  'profile/businessIntroduction/details?id=3',
  'grow/newSelfCheckDetail/NewSelfCheckDetail?ID=5004',
  'grow/friendBack/friendBack?',
  'dietPlan/dietHome/DietHome?',
  'dietPlan/dietDetail/DietDetail?id=501',
]

test('every shared page keeps the sharer and tells the server', async ({ startApp, server }) => {
  test.slow()
  const told = () =>
    server.requests.filter(({ path }) => path.endsWith('lockFans')).map(({ fields }) => fields.recommendId)
  for (const [place, link] of LINKS.entries()) {
    const sharer = String(2001 + place)
    const page = await startApp({ path: `/pages/${link}&promoteId=${sharer}&isShare=1`, user: 'main' })
    await expect.poll(told, { message: link }).toContain(sharer)
    expect(await readLocalStorage(page, 'promoteId'), link).toBe(sharer)
  }
})

test.describe('on iOS', () => {
  test.use({ os: 'ios' })
  test('beans and coins spent behind a shared link show in the balance and the log, and earn the sharer beans', async ({
    startApp,
    server,
  }) => {
    test.slow()
    const sharer = getSeedUser(server.db, 'teacher')
    const link = `/pages/team/teamPurchase/TeamPurchase?columnId=32&promoteId=${sharer.userId}`
    const page = await startApp({ path: link, user: 'customer' })
    await tapContaining(page, '立即购买')
    await tapAnywhere(page, '立即支付')
    await expect.poll(() => getSeedUser(server.db, 'customer').coins).toBeLessThan(20_000)

    await startApp({ path: '/pages/mine/mine', user: 'customer' })
    await tapContaining(page, '账户')
    await expect(getTopPage(page)).toContainText('103.60')
    await page.goBack()
    await tapContaining(page, '订单')
    await tapContaining(page, /亲子运动队.*32\.6 \+ ¥ 96\.4/)
    await expect(page).toHaveURL(/TeamDetail\?courseId=7201/)

    await startApp({ path: '/pages/mine/mine', user: 'teacher' })
    await tapContaining(page, '健康豆')
    await expect(getTopPage(page)).toContainText('546.52')
    await tapAnywhere(page, '健康豆规则')
    await expect(page.getByRole('dialog')).toContainText('1个健康豆抵扣1元')
    await page.goBack()
    await expect(page.getByRole('dialog')).toHaveCount(0)
    await expect(page.getByRole('listitem').filter({ hasText: '暖暖' })).toContainText(/团队服务.*26\.52/)
  })
})
