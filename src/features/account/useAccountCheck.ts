import { settings } from '@/apis/account'
import { onShow } from '@/navigation'

/**
 * For pages about deleting the account. It may have been deleted on another phone: then this request fails, and the app as a
 * whole leads the user away from the page. The response isn't needed.
 */
export const useAccountCheck = () => onShow(() => settings(undefined, { ignoreToast: true }).catch(() => undefined))
