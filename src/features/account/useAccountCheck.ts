import { settings } from '@/apis/account'
import { onShow } from '@/navigation'

/** Only the app-wide codes of this call matter: an account that is leaving or gone is led away from the page. */
export const useAccountCheck = () => onShow(() => settings(undefined, { ignoreToast: true }).catch(() => undefined))
