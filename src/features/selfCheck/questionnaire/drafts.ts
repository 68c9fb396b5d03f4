import { storage } from '@/platform/storage'
import { getUserId } from '@/store/session'

/** Which form is filled in, and for whom. */
export interface CheckTarget {
  formId: string
  /** Missing if users check themselves. */
  friendId?: number | string
}

/** The selected ids of each step, by the step's route. */
type CheckDraft = Record<string, number[]>

function getStorageKey({ formId, friendId }: CheckTarget) {
  const key = `checkId${formId}friendId${friendId || getUserId()}`
  // Friends aren't users, so a friend's id may equal the user's own.
  const isAmbiguous = friendId && String(friendId) === String(getUserId())
  return isAmbiguous ? `${key}friend` : key
}

export const getHistoryCheckData = (target: CheckTarget) => storage.get<CheckDraft>(getStorageKey(target)) ?? {}

export const getPageHistoryCheckData = (target: CheckTarget, route: string) => getHistoryCheckData(target)[route] ?? []

export const saveCheckData = (target: CheckTarget, route: string, ids: number[]) =>
  storage.setDraft(getStorageKey(target), { ...getHistoryCheckData(target), [route]: ids })

export const removeCheckData = (target: CheckTarget) => storage.remove(getStorageKey(target))

export const hasDraft = (target: CheckTarget) => Object.values(getHistoryCheckData(target)).some((ids) => ids.length)
