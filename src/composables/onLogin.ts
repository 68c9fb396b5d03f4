import { watch } from 'vue'
import { isLoggedIn, getUserId } from '@/store/session'

/** Runs after every login, also while the login page still covers this one. `isOtherUser`: another user was logged in before. */
export function onLogin(callback: (isOtherUser: boolean) => void) {
  let lastUserId = getUserId()
  watch([isLoggedIn, getUserId], ([isLoggedInNow, newUserId], [wasLoggedIn]) => {
    const isOtherUser = isLoggedInNow && lastUserId !== undefined && newUserId !== lastUserId
    if (isLoggedInNow) lastUserId = newUserId
    if (isOtherUser || (isLoggedInNow && !wasLoggedIn)) callback(isOtherUser)
  })
}
