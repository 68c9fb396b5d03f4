import type { CampaignTask } from '@/apis/records/campaigns'
import { openPath } from '@/navigation'
import { NewDaysTaskType as TASK } from '@/services/campaign'

const HOME_PAGE = '/pages/index/Index'

/** These tasks can only be opened if the campaign names a page in `jumpUrl`. */
const NO_DEFAULT_PAGE = undefined

/**
 * The tasks that the user does on another page, with the page that opens if the campaign doesn't name one in `jumpUrl`.
 * All other tasks have no page, not even with a `jumpUrl`.
 */
const DEFAULT_TASK_PAGES = new Map<number, string | undefined>([
  [TASK.listen, '/pages/home/dayClassList/dayClassList'],
  [TASK.course, HOME_PAGE],
  [TASK.thumbs, HOME_PAGE],
  [TASK.zarvicTraining, '/pages/home/zarvicTraining/ZarvicTraining'],
  [TASK.target, '/pages/home/smallTarget/SmallTarget'],
  [TASK.videoWatch, NO_DEFAULT_PAGE],
  [TASK.videoLeaveMessage, NO_DEFAULT_PAGE],
  [TASK.oneThumbs, NO_DEFAULT_PAGE],
])

/**
 * Whether `openTask` does something. The daily sign-in can't be opened, because users do this task by opening the app.
 */
export const canOpenTask = (task: CampaignTask) => task.taskType === TASK.share || getTaskPage(task) !== undefined

/** Opens the page on which the user can do the task, or the share sheet. */
export function openTask(task: CampaignTask, openShareSheet: () => void) {
  if (task.taskType === TASK.share) {
    openShareSheet()
    return
  }
  const page = getTaskPage(task)
  if (page) void openPath(page)
}

function getTaskPage({ taskType, jumpUrl }: CampaignTask): string | undefined {
  const isDoneOnOtherPage = DEFAULT_TASK_PAGES.has(taskType)
  if (!isDoneOnOtherPage) return undefined
  return jumpUrl || DEFAULT_TASK_PAGES.get(taskType)
}
