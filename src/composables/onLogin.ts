import { watch } from 'vue'
import { isLoggedIn, getUserId } from '@/store/session'

/**
 * Runs `callback` after every login, even while the login page still covers this page. `isOtherUser` is true if another
 * user was logged in before, whose data the page may still show.
 */
export function onLogin(callback: (isOtherUser: boolean) => void) {
  /** Kept after a logout, to compare it with the user of the next login. */
  let lastUserId = getUserId()
  watch([isLoggedIn, getUserId], ([isLoggedInNow, newUserId], [wasLoggedIn]) => {
    const isOtherUser = isLoggedInNow && lastUserId !== undefined && newUserId !== lastUserId
    if (isLoggedInNow) lastUserId = newUserId
    const hasJustLoggedIn = isLoggedInNow && !wasLoggedIn
    if (hasJustLoggedIn || isOtherUser) callback(isOtherUser)
  })
}
