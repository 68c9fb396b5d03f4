import { useDraft } from '@/habits'
import type { Whose } from './drafts'

export interface PersonalData {
  name: string
  birthday: string
  height?: number
  weight?: number
}

/** The box that a check is filled in, as drafts and doubts know it. */
export const aboutCheck = ({ formId, friendId }: Whose) => `check:${formId}:${friendId ?? ''}`

/** Whom a check is about. It waits on the phone until the check is handed in, or given up. */
export const usePersonalData = (whose: () => Whose | undefined) =>
  useDraft(
    () => {
      const known = whose()
      return known && aboutCheck(known)
    },
    (): PersonalData => ({ name: '', birthday: '' }),
  )
