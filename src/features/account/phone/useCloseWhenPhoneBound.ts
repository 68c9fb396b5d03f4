import { watch } from 'vue'
import { closePagesBelowTop, usePage } from '@/navigation'
import { getUserId, lacksPhoneNumber } from '@/store/session'

/**
 * For a page on which the user binds a phone number. The user may open another page above this one, and bind the number
 * there, or log in there to another account that already has a number. In both cases, this page closes, because it is
 * no longer needed. If the user logs in to the same account again, the page stays.
 */
export function useCloseWhenPhoneBound() {
  const page = usePage()
  const initialUserId = getUserId()
  watch([getUserId, lacksPhoneNumber], ([userId, isPhoneMissing], [previousUserId]) => {
    if (userId === undefined || isPhoneMissing) return
    const isOtherAccount = userId !== initialUserId
    // The watcher runs when the user or the phone number changes. If the user is the same, the number has changed.
    const hasJustBoundPhone = userId === previousUserId
    if (isOtherAccount || hasJustBoundPhone) closePagesBelowTop([page])
  })
}
