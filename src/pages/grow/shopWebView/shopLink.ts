import { config } from '@/config'
import { storage } from '@/platform/storage'
import { session } from '@/store/session'
import { appendUserData } from '@/utils/origins'

const SHOP_LINK_KEY = 'shopLinkUrl'

/** Returns the link that the previous page has stored for this one. For the platform's own sites, the user's data is added. */
export function getShopUrl(): string {
  const link = String(storage.get<string>(SHOP_LINK_KEY) ?? '')
  if (!Object.keys(session.userinfo).length) return link
  const { telephone, countryCode, userId } = session.userinfo
  return appendUserData(link, config.ownWebSites, { stealthPhone: telephone, countryCode, stealthUserId: userId })
}

export const clearShopLink = () => storage.remove(SHOP_LINK_KEY)
