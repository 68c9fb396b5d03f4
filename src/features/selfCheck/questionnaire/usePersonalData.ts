import { useDraft } from '@/composables'
import { storage } from '@/platform/storage'
import { getUserId } from '@/store/session'
import { getDraftKeyPrefix } from '@/store/storageKeys'
import type { CheckTarget } from './drafts'

export interface PersonalData {
  name: string
  birthday: string
  height?: number
  weight?: number
}

/**
 * Returns the key of a check. The draft of the personal data is stored by it, and so is a submission whose result isn't
 * known.
 */
export const getCheckKey = ({ formId, friendId }: CheckTarget) => `check:${formId}:${friendId ?? ''}`

/**
 * The personal data that the user enters at the end of a health self-check. They stay on the phone as a draft until the
 * check is submitted, or the user starts over.
 */
export const usePersonalData = (target: CheckTarget) =>
  useDraft(
    () => getCheckKey(target),
    (): PersonalData => ({ name: '', birthday: '' }),
  )

/** Removes the draft while its form is closed. */
export const removePersonalData = (target: CheckTarget) =>
  storage.remove(getDraftKeyPrefix(getUserId()) + getCheckKey(target))
