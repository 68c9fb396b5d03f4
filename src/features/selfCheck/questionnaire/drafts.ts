import { storage } from '@/platform/storage'
import { getUserId } from '@/store/session'

/**
 * The draft of a health self-check: what the user has selected in each step. With a draft, the user can interrupt a
 * check and continue it later. There is one draft for each form and person.
 */

/** Which form is filled in, and for whom. */
export interface CheckTarget {
  formId: string
  /** Missing if users check themselves. */
  friendId?: number | string
}

/** The ids of the selected tags, by the route of the step's page. */
type CheckDraft = Record<string, number[]>

function getStorageKey({ formId, friendId }: CheckTarget): string {
  const userId = getUserId()
  const key = `checkId${formId}friendId${friendId || userId}`
  // The ids of friends and users are independent of each other, so a friend may have the same id as the current user.
  const isAmbiguous = friendId && String(friendId) === String(userId)
  return isAmbiguous ? `${key}friend` : key
}

/** Returns the selected ids of all steps. */
export const getHistoryCheckData = (target: CheckTarget) => storage.get<CheckDraft>(getStorageKey(target)) ?? {}

/** Returns the selected ids of one step. */
export const getPageHistoryCheckData = (target: CheckTarget, route: string) => getHistoryCheckData(target)[route] ?? []

/** Stores the selected ids of one step. */
export const saveCheckData = (target: CheckTarget, route: string, ids: number[]) =>
  storage.setDraft(getStorageKey(target), { ...getHistoryCheckData(target), [route]: ids })

export const removeCheckData = (target: CheckTarget) => storage.remove(getStorageKey(target))

/** Whether the user has selected anything in any step. */
export const hasDraft = (target: CheckTarget) => Object.values(getHistoryCheckData(target)).some((ids) => ids.length)
