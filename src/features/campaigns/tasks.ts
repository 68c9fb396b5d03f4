import type { CampaignTask } from '@/apis/records/campaigns'
import { openPath } from '@/navigation'
import { NewDaysTaskType as TASK } from '@/services/campaign'

/**
 * The tasks that users do on another page. The campaign names this page in `jumpUrl`. The daily sign-in isn't here,
 * because users do this task by opening the app.
 */
const TASKS_ON_OTHER_PAGES = new Set<number>([
  TASK.listen,
  TASK.course,
  TASK.thumbs,
  TASK.zarvicTraining,
  TASK.target,
  TASK.videoWatch,
  TASK.videoLeaveMessage,
  TASK.oneThumbs,
])

const HOME_PAGE = '/pages/index/Index'

/** The pages that open for tasks without a `jumpUrl`. */
const DEFAULT_PAGES: Partial<Record<number, string>> = {
  [TASK.listen]: '/pages/home/dayClassList/dayClassList',
  [TASK.course]: HOME_PAGE,
  [TASK.thumbs]: HOME_PAGE,
  [TASK.zarvicTraining]: '/pages/home/zarvicTraining/ZarvicTraining',
  [TASK.target]: '/pages/home/smallTarget/SmallTarget',
}

/** Whether `openTask` does something. */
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
  if (!TASKS_ON_OTHER_PAGES.has(taskType)) return undefined
  return jumpUrl || DEFAULT_PAGES[taskType]
}
