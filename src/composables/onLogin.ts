import { watch } from 'vue'
import { isLoggedIn, userId } from '@/store/session'

/** Runs after every login, also while the login page still covers this one. `isOtherUser`: another user was logged in before. */
export function onLogin(callback: (isOtherUser: boolean) => void) {
  let lastUserId = userId()
  watch([isLoggedIn, userId], ([isLoggedInNow, newUserId], [wasLoggedIn]) => {
    const isOtherUser = isLoggedInNow && lastUserId !== undefined && newUserId !== lastUserId
    if (isLoggedInNow) lastUserId = newUserId
    if (isOtherUser || (isLoggedInNow && !wasLoggedIn)) callback(isOtherUser)
  })
}
