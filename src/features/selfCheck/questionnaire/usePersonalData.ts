import { useDraft } from '@/composables'
import type { CheckTarget } from './drafts'

export interface PersonalData {
  name: string
  birthday: string
  height?: number
  weight?: number
}

/**
 * Returns the storage key of the draft with the personal data. A submission that the server hasn't confirmed yet is
 * stored under the same key.
 */
export const getCheckKey = ({ formId, friendId }: CheckTarget) => `check:${formId}:${friendId ?? ''}`

/**
 * The personal data of a health self-check, as a draft that stays on the phone until the check is submitted or started
 * anew.
 */
export const usePersonalData = (getTarget: () => CheckTarget | undefined) =>
  useDraft(
    () => {
      const target = getTarget()
      return target && getCheckKey(target)
    },
    (): PersonalData => ({ name: '', birthday: '' }),
  )
