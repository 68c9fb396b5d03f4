import { onReturn } from '@/navigation'
import { getUserId } from '@/store/session'

interface ReloadOptions {
  reloadLesson(): unknown
  reloadMessages(): unknown
  /** By default, the lesson is only loaded again after another user has logged in. */
  alwaysReloadsLesson?: boolean
}

/** Reloads the lesson or its messages when the user returns from another page, if they may have changed there. */
export function useReloadOnReturn({ reloadLesson, reloadMessages, alwaysReloadsLesson }: ReloadOptions) {
  let mayHaveNewMessages = false
  let lastUserId = getUserId()

  onReturn(() => {
    // After a login, the user may turn out to have bought the lesson.
    const isOtherUser = getUserId() !== lastUserId
    if (isOtherUser || alwaysReloadsLesson) void reloadLesson()
    if (isOtherUser || mayHaveNewMessages) void reloadMessages()
    mayHaveNewMessages = false
    lastUserId = getUserId()
  })

  return {
    /** Makes the next return to the lesson load the messages again, because the user may have written one. */
    reloadMessagesOnReturn() {
      mayHaveNewMessages = true
    },
  }
}
