import { watch } from 'vue'
import { closePagesBelowTop, usePage } from '@/navigation'
import { getUserId, lacksPhoneNumber } from '@/store/session'

/**
 * Closes a page for binding a phone number when it is no longer needed: the user may open another page above it, and
 * bind the number there, or log in there to another account that already has one. If the user logs in to the same
 * account again, the page stays.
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
