/** A lesson keeps playing while the user opens other pages. Most pages show a mini player for it at their bottom. */

import { expect, test, WITHOUT_ANIMATIONS } from '../support/app.ts'
import { captureLessonAudio, isLessonPlaying } from '../support/lessonAudio.ts'
import { getTopPage, openLink, tap } from '../support/pageActions.ts'
import { expectNothingCovered, getMiniPlayer } from './miniPlayer.ts'

interface OpenedPage {
  link: string
  /** Text that the page only contains once it has loaded. */
  expectedText: string | RegExp
}

/**
 * One page of each subject. These are the pages with the most content at their bottom, which the mini player might
 * cover.
 */
const PAGES_WITH_MINI_PLAYER: OpenedPage[] = [
  { link: '/pages/home/healthPackageDetail/HealthPackageDetail?courseId=2101', expectedText: /四块基石.*学员作业/s },
  { link: '/pages/home/healthPackage/HealthPackage', expectedText: '平衡的饮食：从一顿早餐开始' },
  {
    link: '/pages/home/becomeVip/becomeVip?columnId=12&courseId=2011&teacher=1',
    expectedText: /一家人的餐桌.*购买本专栏/s,
  },
  { link: '/pages/shoping/shopCart/ShopCart', expectedText: '共4件商品' },
  { link: '/pages/home/mutualLearningList/MutualLearningList', expectedText: /全部.*孩子为什么不肯睡/s },
  { link: '/pages/profile/landingTraining/LandingTraining?id=83', expectedText: '已购买 (VL83-' },
  { link: '/pages/profile/ticketsManage/TicketsManage', expectedText: '上海站' },
  {
    link: '/pages/practicalUser/setClassCadres/SetClassCadres?activityId=301&classId=3011&managementUserId=1008',
    expectedText: '学习委员',
  },
  { link: '/pages/profile/examRegistration/practicalClass/addRegInfo?certExamId=1', expectedText: '合计：¥480' },
  { link: '/pages/cycle/certificate/Certificate', expectedText: /点击领取.*查看详情/s },
  { link: '/pages/home/smallTarget/SmallTarget', expectedText: /早睡早起.*再次打卡.*已打卡/s },
  { link: '/pages/grow/medicalList/MedicalList?sex=1&id=1&nextPageObj={}', expectedText: '高血压' },
  { link: '/pages/profile/myAddress/myAddress', expectedText: '默认' },
  { link: '/pages/profile/withdrawals/Withdrawals?minimum=100', expectedText: '小于100元，不能提现' },
  { link: '/pages/profile/inviteLearn/InviteLearn', expectedText: '邀请好友一起学习' },
  { link: '/pages/home/lectureTrain/LectureTrain?activityId=31', expectedText: /2\.4万.*评论\(23\)/s },
  { link: '/pages/team/teamServiceDetails/TeamServiceDetails?columnId=31', expectedText: /共3课.*一把青菜/s },
]

/** The lesson also keeps playing on pages that don't have a mini player. */
const PAGES_WITHOUT_MINI_PLAYER: OpenedPage[] = [
  { link: '/pages/shoping/fastPayment/bindBankCard', expectedText: '借记卡' },
  { link: '/pages/home/videoListSeach/VideoListSeach', expectedText: /热门搜索.*三步睡个好觉/s },
  { link: '/pages/zarvic/profile/Index?activityId=402', expectedText: '提交后不可修改' },
  { link: '/pages/profile/fileList/FileList?userId=601&name=王晓梅', expectedText: /\d\d:\d\d:\d\d/ },
  { link: '/pages/dietPlan/selectFood/SelectFood', expectedText: '热量 116.0千卡' },
]

const LESSON = { id: 3003, title: '听懂孩子的情绪' }

// A small phone has the least room for the mini player.
test.use({ ...WITHOUT_ANIMATIONS, viewport: { width: 360, height: 640 } })

test.beforeEach(async ({ page, startApp }) => {
  await captureLessonAudio(page)
  await startApp({ path: `/pages/home/audioDetail/audioDetail?audioId=${LESSON.id}`, user: 'main' })
  await tap(page, '播放音频')
  await expect.poll(() => isLessonPlaying(page)).toBe(true)
})

test('the player of the lesson’s own page stays visible while the user reads the messages', async ({ page }) => {
  await getTopPage(page).getByText('没有更多了').scrollIntoViewIfNeeded()
  await expect(getTopPage(page).getByRole('group', { name: '音频' })).toBeInViewport({ ratio: 0.9 })
})

test('the lesson keeps playing on the pages of all subjects, and the mini player covers nothing', async ({ page }) => {
  test.slow()
  for (const { link, expectedText } of PAGES_WITH_MINI_PLAYER) {
    await test.step(link, async () => {
      await openLink(page, link, expectedText)
      await expect(getMiniPlayer(page)).toContainText(LESSON.title)
      await expectNothingCovered(page)
      expect(await isLessonPlaying(page)).toBe(true)
    })
  }
  for (const { link, expectedText } of PAGES_WITHOUT_MINI_PLAYER) {
    await test.step(link, async () => {
      await openLink(page, link, expectedText)
      await expect(getMiniPlayer(page)).toHaveCount(0)
      expect(await isLessonPlaying(page)).toBe(true)
    })
  }
})

test('a video pauses the lesson, which the user can continue on another page', async ({ page }) => {
  // The page of a video and that of a favorite video both pause the lesson as soon as they open.
  await openLink(page, '/pages/home/videodDetail/videodDetail?videoId=6002', '内容简介')
  await expect.poll(() => isLessonPlaying(page)).toBe(false)
  await openLink(page, '/pages/shop/Shop', '我的健康豆')
  await tap(page, '播放')
  await expect.poll(() => isLessonPlaying(page)).toBe(true)
  await openLink(page, '/pages/home/collectDetail/CollectDetail?collectId=7006', '陪睡的小伙伴')
  await expect.poll(() => isLessonPlaying(page)).toBe(false)
})
