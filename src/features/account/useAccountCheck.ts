import { fetchSettings } from '@/apis/account'
import { onShow } from '@/navigation'

/**
 * Sends a request whenever the page appears, to notice that the account has been deleted on another phone. Used by the
 * pages about the deletion of the account. The page needs neither the response nor the error: if the account is gone,
 * the app as a whole leads the user to another page.
 */
export function useAccountCheck() {
  onShow(() => fetchSettings(undefined, { ignoreToast: true }).catch(() => undefined))
}
