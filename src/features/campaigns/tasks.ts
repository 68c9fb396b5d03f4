import type { CampaignTask } from '@/apis/records/campaigns'
import { openPath } from '@/navigation'
import { NewDaysTaskType as TASK } from '@/services/campaign'

const HOME = '/pages/index/Index'

/** The tasks that are done on another page, with where they lead when the campaign names none. */
const PLACES = new Map<number, string | undefined>([
  [TASK.listen, '/pages/home/dayClassList/dayClassList'],
  [TASK.course, HOME],
  [TASK.thumbs, HOME],
  [TASK.zarvicTraining, '/pages/home/zarvicTraining/ZarvicTraining'],
  [TASK.target, '/pages/home/smallTarget/SmallTarget'],
  [TASK.videoWatch, undefined],
  [TASK.videoLeaveMessage, undefined],
  [TASK.oneThumbs, undefined],
])

const placeOf = ({ taskType, jumpUrl }: CampaignTask) =>
  PLACES.has(taskType) ? jumpUrl || PLACES.get(taskType) : undefined

/** Opening the app signs in for the day, and there is nothing else to do for it. */
export const leadsOn = (task: CampaignTask) => task.taskType === TASK.share || Boolean(placeOf(task))

/** What a task's "去完成" does, on the campaign's own page and on its web page alike. */
export function goToTask(task: CampaignTask, share: () => void) {
  if (task.taskType === TASK.share) return share()
  const place = placeOf(task)
  if (place) void openPath(place)
}
