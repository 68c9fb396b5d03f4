/** The card of a short video: its title, and the page that opens when the user taps it. */

import { beforeEach, expect, test, vi } from 'vitest'
import { VIDEO_CARD_TYPE } from '@/apis/records/videos'
import { getResourceCard, openCardContent } from '@/features/videos/cards'
import { push, formatRoute, toQuery } from '@/navigation'
import { feedback } from '@/platform/feedback'

vi.mock('@/navigation', async (importOriginal) => {
  const navigation = await importOriginal<typeof import('@/navigation')>()
  return { ...navigation, push: vi.fn() }
})
beforeEach(() => {
  vi.clearAllMocks()
})

function getOpenedRoute(): string | undefined {
  const latestCall = vi.mocked(push).mock.lastCall
  if (!latestCall) return undefined
  const [path, query = {}] = latestCall
  return formatRoute({ path, query: toQuery(query) })
}

test.each([
  {
    content: 'a column of the platform',
    video: { resourceType: VIDEO_CARD_TYPE.COLUMN, resourceId: 12, teacId: 1 },
    route: '/pages/home/curriculum/Curriculum?columnId=12',
  },
  {
    content: 'the column of a teacher',
    video: { resourceType: VIDEO_CARD_TYPE.COLUMN, resourceId: 22, teacId: 105 },
    route: '/pages/home/teachersList/TeachersList?columnId=22&teacherId=105',
  },
  {
    content: 'a course',
    video: { resourceType: VIDEO_CARD_TYPE.COURSE, resourceId: 7 },
    route: '/pages/home/courseDetail/CourseDetail?courseId=7',
  },
  {
    content: 'an audio lesson',
    video: { resourceType: VIDEO_CARD_TYPE.AUDIO, resourceId: 7 },
    route: '/pages/home/audioDetail/audioDetail?audioId=7',
  },
  {
    content: 'a practical class',
    video: { resourceType: VIDEO_CARD_TYPE.CLASS, resourceId: 7 },
    route: '/pages/practicalUser/activityList/ActivityList?strategyId=7',
  },
  {
    content: 'a self-check',
    video: { resourceType: VIDEO_CARD_TYPE.SELF_CHECK, resourceId: 2 },
    route: '/pages/grow/checkIntro/CheckIntro?id=2&from=mutual&source=3',
  },
  {
    content: 'a chat lesson',
    video: { resourceType: VIDEO_CARD_TYPE.CHAT_LESSON, resourceId: 7 },
    route: '/pages/home/mutualDetail/MutualDetail?id=7',
  },
  {
    content: 'a product in the shop',
    video: { resourceType: VIDEO_CARD_TYPE.GOODS, resourceId: 7 },
    route: '/pages/shoping/shopDetail/ShopDetail?id=7',
  },
  {
    content: 'the food diary',
    video: { resourceType: VIDEO_CARD_TYPE.DIET },
    route: '/pages/dietPlan/dietHome/DietHome?source=3',
  },
  {
    content: "the user's goals",
    video: { resourceType: VIDEO_CARD_TYPE.GOALS },
    route: '/pages/home/smallTarget/SmallTarget?source=3',
  },
])('a card opens $content', async ({ video, route }) => {
  const canOpenSelfCheck = false // Only the first self-check requires this permission.
  await openCardContent(video, canOpenSelfCheck)
  expect(getOpenedRoute()).toBe(route)
})

test('a card of a type that only newer versions of the app know does nothing', async () => {
  await openCardContent({ resourceType: 999, resourceId: 7 }, false)
  expect(push).not.toHaveBeenCalled()
})

test('a card without an id opens the first self-check, which requires a permission', async () => {
  const video = { resourceType: VIDEO_CARD_TYPE.SELF_CHECK }
  await openCardContent(video, false)
  expect(feedback.toast?.text).toBe('暂无权限')
  expect(push).not.toHaveBeenCalled()

  await openCardContent(video, true)
  expect(getOpenedRoute()).toContain('CheckIntro?id=1')
})

test('the title of a self-check without a name has no separator', () => {
  const card = getResourceCard({ resourceType: VIDEO_CARD_TYPE.SELF_CHECK })
  expect(card?.title).toBe('读懂身体语言，预防疾病风险')
})
