import { readonly, ref } from 'vue'
import { fulfilTask, countCampShare } from '@/apis/campaign'
import { storage } from '@/platform/storage'
import { isLoggedIn } from '@/store/session'

/** Reports of what members do for a running campaign or camp. They never fail; one that didn't arrive answers nothing. */

/** The tasks' codes. Reporters read them from storage, where only a task campaign puts them. */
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

/** The phone follows one campaign at a time: the one that was opened last. */
export const currentCampaign = () => String(storage.get<string | number>('newDaysActivityId') ?? '')
export const startCampaign = (id: string) => storage.set('newDaysActivityId', id)
export const endCampaign = () => storage.remove('newDaysActivityId')
export const keepTaskCodes = () => storage.set('newDaysActivityType', NewDaysTaskType)

const taken = ref(0)
/** How many reports the server has taken so far. A campaign that was loaded before the last one doesn't know of it yet. */
export const reportsTaken = readonly(taken)

/** `taskType` is one of the codes that the campaign itself brought along. Guests have no tasks, and the report would ask for a login. */
export async function finishNewDaysFun(taskType: number) {
  if (!isLoggedIn()) return undefined
  const answer = await fulfilTask({ activityId: storage.get('newDaysActivityId') ?? '', taskType }).catch(
    () => undefined,
  )
  if (answer) taken.value++
  return answer
}

/** The running campaign's code for a task such as "share"; nothing when it doesn't reward it. */
export function campaignTask(name: TaskName): number | undefined {
  if (!storage.get('newDaysActivityId')) return undefined
  return storage.get<Record<string, number>>('newDaysActivityType')?.[name]
}

/** Tells the running campaign, if there is one. Nobody waits for it. */
export function reportTask(name: TaskName) {
  const code = campaignTask(name)
  if (code !== undefined) void finishNewDaysFun(code)
}

/** A like under a lesson counts for both tasks. */
export function reportLike() {
  reportTask('thumbs')
  reportTask('oneThumbs')
}

export interface SharedCamp {
  trainingId: string | number
  stageId?: string | number
  courseId?: string | number
}

export const addZarvicTrainingShareCount = (camp: SharedCamp) => countCampShare({ ...camp }).catch(() => undefined)
