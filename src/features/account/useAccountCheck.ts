import { settings } from '@/apis/account'
import { onShow } from '@/navigation'

/**
 * For pages about the deletion of the account. The account may already have been deleted on another phone. To notice
 * this, the page sends a request whenever it appears, and needs neither the response nor the error: if the account is
 * gone, the app as a whole leads the user to another page.
 */
export function useAccountCheck() {
  onShow(() => settings(undefined, { ignoreToast: true }).catch(() => undefined))
}
