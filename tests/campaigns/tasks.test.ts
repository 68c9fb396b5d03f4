/** Which page opens when the user taps a task of a campaign. */

import { beforeEach, expect, test, vi } from 'vitest'
import { canOpenTask, openTask } from '@/features/campaigns/tasks'
import { openPath } from '@/navigation'
import { NewDaysTaskType as TASK } from '@/services/campaign'

// Replaces only `openPath` and keeps the other exports real. Vitest hoists this call above the
// imports, so `openTask` also calls the mock.
vi.mock('@/navigation', async (importActual) => {
  const navigation = await importActual<object>()
  return { ...navigation, openPath: vi.fn() }
})

// The tests count calls, so calls left over from an earlier test would make them fail.
beforeEach(() => {
  vi.mocked(openPath).mockClear()
})

const LINK = '/pages/a'
const UNKNOWN_TASK = -1

// The first four types fall back to a fixed page of their own when the link is empty. The last two
// open the link unchanged.
test.each([
  {
    task: 'listening to audio, without a link',
    taskType: TASK.listen,
    jumpUrl: '',
    page: '/pages/home/dayClassList/dayClassList',
  },
  { task: 'liking messages, without a link', taskType: TASK.thumbs, jumpUrl: '', page: '/pages/index/Index' },
  {
    task: 'checking in for a goal, without a link',
    taskType: TASK.target,
    jumpUrl: '',
    page: '/pages/home/smallTarget/SmallTarget',
  },
  {
    task: 'a lesson of a training camp, without a link',
    taskType: TASK.zarvicTraining,
    jumpUrl: '',
    page: '/pages/home/zarvicTraining/ZarvicTraining',
  },
  { task: 'a course with a link', taskType: TASK.course, jumpUrl: LINK, page: LINK },
  { task: 'liking a single message, with a link', taskType: TASK.oneThumbs, jumpUrl: LINK, page: LINK },
])('$task opens $page', ({ taskType, jumpUrl, page }) => {
  openTask({ taskType, jumpUrl }, vi.fn())
  expect(openPath).toHaveBeenCalledExactlyOnceWith(page)
  // `canOpenTask` has to agree with what `openTask` does for the same task, so each test checks
  // both.
  expect(canOpenTask({ taskType, jumpUrl })).toBe(true)
})

test('the task of sharing the campaign opens the share sheet', () => {
  const openShareSheet = vi.fn()
  // The task has a link, but sharing takes precedence over it, so `openPath` must stay unused.
  openTask({ taskType: TASK.share, jumpUrl: LINK }, openShareSheet)
  expect(openShareSheet).toHaveBeenCalledTimes(1)
  expect(openPath).not.toHaveBeenCalled()
  expect(canOpenTask({ taskType: TASK.share, jumpUrl: LINK })).toBe(true)
})

// The sign-in and the unknown type stay closed in spite of their link, and the video has no page
// to fall back to. Neither way of opening may be used.
test.each([
  { task: 'the daily sign-in', taskType: TASK.sign, jumpUrl: LINK },
  { task: 'watching a video, without a link', taskType: TASK.videoWatch, jumpUrl: '' },
  { task: 'a task that the app does not know', taskType: UNKNOWN_TASK, jumpUrl: LINK },
])('$task cannot be opened', ({ taskType, jumpUrl }) => {
  const openShareSheet = vi.fn()
  openTask({ taskType, jumpUrl }, openShareSheet)
  expect(openPath).not.toHaveBeenCalled()
  expect(openShareSheet).not.toHaveBeenCalled()
  expect(canOpenTask({ taskType, jumpUrl })).toBe(false)
})
