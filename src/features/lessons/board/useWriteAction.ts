import { useAction } from '@/composables'
import { messageTitle } from '@/services/handovers/learning'
import { requireNotBlacklisted } from '@/services/posts/blacklist'
import { requireLogin, requireLoginAndPhone } from '@/store/gate'

interface WriteActionOptions {
  /** The title of the page where the user writes. That page reads it from the storage. */
  title: string
  openPage(): unknown
  /** The user has to be logged in, but needs no phone number. */
  isPhoneOptional?: boolean
  /** Whether the lesson's record already says that the user may not write. Otherwise the server is asked. */
  isBlacklisted?(): unknown
}

/** For buttons that lead to the page where users write messages and homework. Opens it if the user may write. */
export function useWriteAction({
  title,
  openPage,
  isPhoneOptional = false,
  isBlacklisted = () => false,
}: WriteActionOptions) {
  return useAction(async () => {
    messageTitle.set(title)
    const isAccountReady = isPhoneOptional ? requireLogin() : requireLoginAndPhone()
    if (!isAccountReady) return
    if (await requireNotBlacklisted(isBlacklisted())) await openPage()
  })
}
