import { storage } from '@/platform/storage'
import { userId } from '@/store/session'

/** The ids that were chosen on each step, by the step's route. There is one for each form and person. */
type CheckDraft = Record<string, number[]>

/** Without a friend, it is the member's own. */
export interface Whose {
  formId: string
  friendId?: number | string
}

function keyOf({ formId, friendId }: Whose) {
  const key = `checkId${formId}friendId${friendId || userId()}`
  // Friends and members are numbered apart, so a friend may have the member's own number.
  return friendId && String(friendId) === String(userId()) ? `${key}friend` : key
}

export const getHistoryCheckData = (whose: Whose) => storage.get<CheckDraft>(keyOf(whose)) ?? {}

export const getPageHistoryCheckData = (whose: Whose, route: string) => getHistoryCheckData(whose)[route] ?? []

export const saveCheckData = (whose: Whose, route: string, ids: number[]) =>
  storage.setDraft(keyOf(whose), { ...getHistoryCheckData(whose), [route]: ids })

export const removeCheckData = (whose: Whose) => storage.remove(keyOf(whose))

export const hasDraft = (whose: Whose) => Object.values(getHistoryCheckData(whose)).some((ids) => ids.length)
