/**
 * A campaign rewards users for tasks, such as listening to a lesson or sharing a page. This file tells the server which
 * tasks the user has completed. The app reports to one campaign at a time: the one that the user opened last.
 */

import { readonly, ref } from 'vue'
import { fulfilTask } from '@/apis/reports'
import { defineStoredValue } from '@/platform/storedValue'
import { isLoggedIn } from '@/store/session'

/** The server's codes for the tasks of a campaign. "New days" is the platform's name for campaigns with tasks. */
export const NewDaysTaskType = {
  /** Open the app on a day. */
  sign: 1,
  /** Listen to an audio until its end. */
  listen: 2,
  /** Listen to a course until its end. */
  course: 3,
  share: 4,
  /** Like messages. Each like counts for this task and for `oneThumbs`. */
  thumbs: 5,
  /** Finish a lesson of a training camp. */
  zarvicTraining: 6,
  /** Check in for a goal. */
  target: 7,
  /** Watch a video until its end. */
  videoWatch: 8,
  /** Write a message below a video. */
  videoLeaveMessage: 9,
  /** Like a single message. */
  oneThumbs: 10,
} as const
type TaskName = keyof typeof NewDaysTaskType

const storedCampaignId = defineStoredValue<string | number>('newDaysActivityId')

export const getCurrentCampaignId = () => String(storedCampaignId.get() ?? '')
export const setCurrentCampaign = (id: string) => storedCampaignId.set(id)
export const clearCurrentCampaign = storedCampaignId.remove

/**
 * A copy of `NewDaysTaskType`. A page of a campaign with tasks stores it. `reportTask` reads the codes from here, so
 * without the copy, no task is reported.
 */
const storedTaskCodes = defineStoredValue<Record<string, number>>('newDaysActivityType')
export const storeTaskCodes = () => storedTaskCodes.set(NewDaysTaskType)
export const clearTaskCodes = storedTaskCodes.remove

const acceptedCount = ref(0)

/** Grows with each report that the server accepts. A campaign page watches it, to load its progress again. */
export const acceptedReportCount = readonly(acceptedCount)

/**
 * Reports a task to the current campaign, if there is one. Resolves with whether the server has accepted the report,
 * and never rejects, so callers needn't wait.
 */
export async function reportTask(name: TaskName): Promise<boolean> {
  const taskCode = storedTaskCodes.get()?.[name]
  if (!storedCampaignId.get() || taskCode === undefined) return false
  const response = await reportTaskCode(taskCode)
  return Boolean(response)
}

/** Never rejects: resolves with `undefined` if the report fails or the user isn't logged in. */
async function reportTaskCode(taskCode: number) {
  if (!isLoggedIn()) return undefined // the request would open the login page
  const activityId = storedCampaignId.get() ?? ''
  const response = await fulfilTask({ activityId, taskType: taskCode }).catch(() => undefined)
  if (response) acceptedCount.value++
  return response
}
export { reportTaskCode as finishNewDaysFun } // the platform's name for this function

/** Reports a like of a message below a lesson. */
export function reportLike() {
  void reportTask('thumbs')
  void reportTask('oneThumbs')
}
