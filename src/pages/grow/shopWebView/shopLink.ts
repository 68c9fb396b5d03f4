import { config } from '@/config'
import { webPageUrl } from '@/services/handovers'
import { session } from '@/store/session'
import { appendUserData } from '@/utils/origins'

/** Returns the link that the previous page has stored for this one. For the platform's own sites, the user's data is added. */
export function getShopUrl(): string {
  const link = String(webPageUrl.get() ?? '')
  if (!Object.keys(session.userinfo).length) return link
  const { telephone, countryCode, userId } = session.userinfo
  return appendUserData(link, config.ownWebSites, { stealthPhone: telephone, countryCode, stealthUserId: userId })
}
