/**
 * The drafts of health self-checks, with which users can interrupt a check and resume it later. There is one draft for
 * each form and person. It contains what the user has selected in each step.
 *
 * The answers that are submitted are stored separately: see `answers.ts`.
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

/**
 * Returns the storage key of a draft. The keys can't change, because phones contain drafts from earlier versions of the
 * app. They needn't tell users of the same phone apart: `userSwitch.ts` hides the drafts of one user from the others.
 */
function getStorageKey({ formId, friendId }: CheckTarget): string {
  const userId = getUserId()
  const personId = friendId || userId
  // The server numbers friends and users separately, so a friend may have the same id as the user.
  const hasSameIdAsUser = Boolean(friendId) && String(friendId) === String(userId)
  const suffix = hasSameIdAsUser ? 'friend' : ''
  return `checkId${formId}friendId${personId}${suffix}`
}

/** Returns the selections of all steps. Without a draft, the result is an empty object. */
const getDraft = (target: CheckTarget) => storage.get<CheckDraft>(getStorageKey(target)) ?? {}

const getStepSelection = (target: CheckTarget, stepRoute: string) => getDraft(target)[stepRoute] ?? []

/** Saves what the user has selected in a step. `setDraft` keeps the selection on the phone if the login expires. */
const saveStepSelection = (target: CheckTarget, stepRoute: string, ids: number[]) =>
  storage.setDraft(getStorageKey(target), { ...getDraft(target), [stepRoute]: ids })

const removeDraft = (target: CheckTarget) => storage.remove(getStorageKey(target))

/** Whether the user has selected anything in any step. A draft in which everything is deselected doesn't count. */
export const hasSelection = (target: CheckTarget) => Object.values(getDraft(target)).some((ids) => ids.length)

// The platform's names for these functions
export {
  getDraft as getHistoryCheckData,
  getStepSelection as getPageHistoryCheckData,
  saveStepSelection as saveCheckData,
  removeDraft as removeCheckData,
}
