import { useAction, useHasUserLeft } from '@/composables'
import { messageTitle } from '@/services/handovers/learning'
import { requireNotBlacklisted } from '@/services/posts/blacklist'
import { requireLogin, requireLoginAndPhoneNumber } from '@/store/gate'

interface WriteActionOptions {
  /** The title of the page on which the user writes. That page reads it from the phone's storage. */
  title: string
  openWritePage(): unknown
  /** If true, the user has to be logged in, but needs no phone number. */
  isPhoneOptional?: boolean
  /**
   * Returns whether the lesson's record already says that the user may not write. If it doesn't say so, the server is
   * asked.
   */
  isBlacklisted?(): unknown
}

/** Returns the action of a button that opens the page for writing messages or homework, if the user may write. */
export function useWriteAction({
  title,
  openWritePage,
  isPhoneOptional = false,
  isBlacklisted = () => false,
}: WriteActionOptions) {
  const hasUserLeft = useHasUserLeft()
  return useAction(async () => {
    messageTitle.set(title)
    const isAccountReady = isPhoneOptional ? requireLogin() : requireLoginAndPhoneNumber()
    if (!isAccountReady) return
    const mayWrite = await requireNotBlacklisted(isBlacklisted())
    // The user may have left the page while the server was being asked.
    if (mayWrite && !hasUserLeft()) await openWritePage()
  })
}
