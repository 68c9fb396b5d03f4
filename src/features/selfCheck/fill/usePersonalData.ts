import { useDraft } from '@/habits'
import type { Whose } from './drafts'

export interface PersonalData {
  name: string
  birthday: string
  height?: number
  weight?: number
}

/** Names a check that is being filled in, on the phone and to the server's lost answers. */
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
