/**
 * The drafts of health self-checks, with which users can interrupt a check and resume it later. There is one draft for
 * each form and person. It contains what the user has selected in each step.
 *
 * "Check data" in the names of the functions is this draft. The answers that are submitted are stored separately: see
 * `answers.ts`.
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
  const personId = friendId || userId
  // A friend may have the same id as the user, because the server numbers friends and users separately.
  const isFriendWithUserId = Boolean(friendId) && String(friendId) === String(userId)
  const suffix = isFriendWithUserId ? 'friend' : ''
  return `checkId${formId}friendId${personId}${suffix}`
}

/** Returns the whole draft, which is empty if nothing is stored. */
export const getHistoryCheckData = (target: CheckTarget) => storage.get<CheckDraft>(getStorageKey(target)) ?? {}

/** Returns the selected ids of one step. */
export const getPageHistoryCheckData = (target: CheckTarget, stepRoute: string) =>
  getHistoryCheckData(target)[stepRoute] ?? []

/** Stores the selected ids of one step in the draft. Like all drafts, it stays when the server ends the login. */
export const saveCheckData = (target: CheckTarget, stepRoute: string, ids: number[]) =>
  storage.setDraft(getStorageKey(target), { ...getHistoryCheckData(target), [stepRoute]: ids })

/** Removes the whole draft. */
export const removeCheckData = (target: CheckTarget) => storage.remove(getStorageKey(target))

/** Whether the user has selected anything in any step. */
export const hasDraft = (target: CheckTarget) => Object.values(getHistoryCheckData(target)).some((ids) => ids.length)
