/** Which page opens when the user taps the card of a short video. */

import { beforeEach, expect, test, vi } from 'vitest'
import { VIDEO_CARD_TYPE } from '@/apis/records/videos'
import { openResource } from '@/features/videos/cards'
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

/** Only newer versions of the app know this type. */
const UNKNOWN_TYPE = 11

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
    content: 'the food diary',
    video: { resourceType: VIDEO_CARD_TYPE.DIET },
    route: '/pages/dietPlan/dietHome/DietHome?source=3',
  },
  {
    content: 'nothing for an unknown type',
    video: { resourceType: UNKNOWN_TYPE, resourceId: 7 },
    route: undefined,
  },
])('a card opens $content', async ({ video, route }) => {
  await openResource(video, false)
  expect(getOpenedRoute()).toBe(route)
})

test('a card without an id opens the first self-check, which requires a permission', async () => {
  const video = { resourceType: VIDEO_CARD_TYPE.SELF_CHECK }
  await openResource(video, false)
  expect(feedback.toast?.text).toBe('暂无权限')
  expect(push).not.toHaveBeenCalled()

  await openResource(video, true)
  expect(getOpenedRoute()).toContain('CheckIntro?id=1')
})
