import { readonly, ref } from 'vue'
import { fulfilTask } from '@/apis/reports'
import { defineStoredValue } from '@/platform/storedValue'
import { isLoggedIn } from '@/store/session'

/**
 * A campaign rewards users for tasks, such as listening to a lesson or sharing a page. This file tells the server which
 * tasks the user has fulfilled. Reports never reject: a failed one resolves with nothing.
 */

/** The server's codes for the tasks of a campaign. */
export const NewDaysTaskType = {
  sign: 1,
  listen: 2,
  course: 3,
  share: 4,
  thumbs: 5,
  zarvicTraining: 6,
  target: 7,
  videoWatch: 8,
  videoLeaveMessage: 9,
  oneThumbs: 10,
} as const
type TaskName = keyof typeof NewDaysTaskType

const storedCampaignId = defineStoredValue<string | number>('newDaysActivityId')

// The app reports to one campaign at a time: the one that the user opened last.
export const getCurrentCampaignId = () => String(storedCampaignId.get() ?? '')
export const setCurrentCampaign = (id: string) => storedCampaignId.set(id)
export const clearCurrentCampaign = storedCampaignId.remove

/**
 * The codes of the current campaign's tasks. The page of a campaign with tasks stores them. Other campaigns store none.
 */
const storedTaskCodes = defineStoredValue<Record<string, number>>('newDaysActivityType')
export const storeTaskCodes = () => storedTaskCodes.set(NewDaysTaskType)

const reportCount = ref(0)
/** Grows with each report that the server accepts. A campaign page watches it, to load its progress again. */
export const acceptedReportCount = readonly(reportCount)

/** Reports a task by its code. Guests report nothing, since the request would open the login page. */
export async function finishNewDaysFun(taskType: number) {
  if (!isLoggedIn()) return undefined
  const activityId = storedCampaignId.get() ?? ''
  const response = await fulfilTask({ activityId, taskType }).catch(() => undefined)
  if (response) reportCount.value++
  return response
}

/** The code of a task in the current campaign, or `undefined` if there is no campaign or it has no tasks. */
export function getTaskCode(name: TaskName): number | undefined {
  return storedCampaignId.get() ? storedTaskCodes.get()?.[name] : undefined
}

/** Reports a task to the current campaign, if there is one. Callers needn't wait for it. */
export function reportTask(name: TaskName) {
  const code = getTaskCode(name)
  if (code !== undefined) void finishNewDaysFun(code)
}

/** A like below a lesson counts for two tasks. */
export function reportLike() {
  reportTask('thumbs')
  reportTask('oneThumbs')
}
