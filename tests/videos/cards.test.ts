import { beforeEach, expect, test, vi } from 'vitest'
import { VIDEO_CARD_TYPE } from '@/apis/records/videos'
import { openResource } from '@/features/videos/cards'
import { push, formatRoute, toQuery } from '@/navigation'
import { feedback } from '@/platform/feedback'

/** The card of a short video, which leads to other content. */

vi.mock('@/navigation', async (original) => ({ ...(await original<object>()), push: vi.fn() }))
beforeEach(() => void vi.clearAllMocks())

function getOpenedRoute(): string | undefined {
  const [path, query = {}] = vi.mocked(push).mock.lastCall ?? []
  return path && formatRoute({ path, query: toQuery(query) })
}

const UNKNOWN_TYPE = 11

test.each([
  [
    'a column of the platform',
    { resourceType: VIDEO_CARD_TYPE.COLUMN, resourceId: 12, teacId: 1 },
    '/pages/home/curriculum/Curriculum?columnId=12',
  ],
  [
    'the column of a teacher',
    { resourceType: VIDEO_CARD_TYPE.COLUMN, resourceId: 22, teacId: 105 },
    '/pages/home/teachersList/TeachersList?columnId=22&teacherId=105',
  ],
  [
    'an audio lesson',
    { resourceType: VIDEO_CARD_TYPE.AUDIO, resourceId: 7 },
    '/pages/home/audioDetail/audioDetail?audioId=7',
  ],
  [
    'a class',
    { resourceType: VIDEO_CARD_TYPE.CLASS, resourceId: 7 },
    '/pages/practicalUser/activityList/ActivityList?strategyId=7',
  ],
  [
    'a self-check',
    { resourceType: VIDEO_CARD_TYPE.SELF_CHECK, resourceId: 2 },
    '/pages/grow/checkIntro/CheckIntro?id=2&from=mutual&source=3',
  ],
  [
    'a chat lesson',
    { resourceType: VIDEO_CARD_TYPE.CHAT_LESSON, resourceId: 7 },
    '/pages/home/mutualDetail/MutualDetail?id=7',
  ],
  ['the diet plan', { resourceType: VIDEO_CARD_TYPE.DIET }, '/pages/dietPlan/dietHome/DietHome?source=3'],
  ['content of an unknown type', { resourceType: UNKNOWN_TYPE, resourceId: 7 }, undefined],
])('a card for %s', async (_, video, route) => {
  await openResource(video, false)
  expect(getOpenedRoute()).toBe(route)
})

test('the first self-check needs a permission, and also opens if the card names no self-check', async () => {
  const card = { resourceType: VIDEO_CARD_TYPE.SELF_CHECK }
  await openResource(card, false)
  expect(feedback.toast?.text).toBe('暂无权限')
  expect(push).not.toHaveBeenCalled()

  await openResource(card, true)
  expect(getOpenedRoute()).toContain('CheckIntro?id=1')
})
