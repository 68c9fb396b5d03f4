import { watch } from 'vue'
import { closePagesBelow, usePage } from '@/navigation'
import { getUserId, lacksPhone } from '@/store/session'

/**
 * For a page on which the user binds a phone number. On a page above this one, the user may bind a number as well, or
 * log in to another account that has one. Then this page closes, because it is no longer needed. If the user logs in to
 * the same account again, the page stays.
 */
export function useCloseWhenPhoneBound() {
  const page = usePage()
  const initialUserId = getUserId()
  watch([getUserId, lacksPhone], ([userId, isPhoneMissing], [previousUserId]) => {
    if (userId === undefined || isPhoneMissing) return
    const isOtherAccount = userId !== initialUserId
    const wasPhoneBound = userId === previousUserId
    if (isOtherAccount || wasPhoneBound) closePagesBelow([page])
  })
}
