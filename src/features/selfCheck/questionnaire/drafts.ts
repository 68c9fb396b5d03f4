/**
 * The drafts of health self-checks, with which users can interrupt a check and resume it later. There is one draft for
 * each form and person. It contains what the user has selected in each step.
 *
 * In the names of the functions, "check data" means the draft. The answers that are submitted are stored separately:
 * see `answers.ts`.
 */

import { storage } from '@/platform/storage'
import { getUserId } from '@/store/session'

/** Which form is filled in, and for whom. */
export interface CheckTarget {
  formId: string
  /** Missing or empty if users check themselves. */
  friendId?: number | string
}

/** The ids of the selected tags, by the route of the step's page. */
type CheckDraft = Record<string, number[]>

/** The keys can't change, because phones contain drafts from earlier versions of the app. */
function getStorageKey({ formId, friendId }: CheckTarget): string {
  const userId = getUserId()
  // In the key of the user's own check, the user's id takes the place of the friend's.
  if (!friendId) return `checkId${formId}friendId${userId}`
  // A friend may have the same id as the user, because the server numbers friends and users separately.
  const hasSameIdAsUser = String(friendId) === String(userId)
  return `checkId${formId}friendId${friendId}${hasSameIdAsUser ? 'friend' : ''}`
}

/** Returns the whole draft, which is empty if nothing is stored. */
export const getHistoryCheckData = (target: CheckTarget) => storage.get<CheckDraft>(getStorageKey(target)) ?? {}

/** Returns the selected ids of one step. */
export const getPageHistoryCheckData = (target: CheckTarget, route: string) => getHistoryCheckData(target)[route] ?? []

/** Stores the selected ids of one step in the draft. */
export const saveCheckData = (target: CheckTarget, route: string, ids: number[]) =>
  storage.setDraft(getStorageKey(target), { ...getHistoryCheckData(target), [route]: ids })

/** Removes the whole draft. */
export const removeCheckData = (target: CheckTarget) => storage.remove(getStorageKey(target))

/** Whether the user has selected anything in any step. */
export const hasDraft = (target: CheckTarget) => Object.values(getHistoryCheckData(target)).some((ids) => ids.length)
