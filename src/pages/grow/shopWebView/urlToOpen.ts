import { config } from '@/config'
import { webPageUrl } from '@/services/links'
import { session } from '@/store/session'
import { appendUserData } from '@/utils/origins'

/**
 * Returns the URL that the previous page has stored. The platform's own sites also get the id and phone of the user.
 */
export function getUrlToOpen(): string {
  const url = String(webPageUrl.get() ?? '')
  const isGuest = Object.keys(session.userinfo).length === 0
  if (isGuest) return url
  const { telephone, countryCode, userId } = session.userinfo
  return appendUserData(url, config.ownWebSites, { stealthPhone: telephone, countryCode, stealthUserId: userId })
}
