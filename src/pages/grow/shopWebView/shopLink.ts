import { config } from '@/config'
import { storage } from '@/platform/storage'
import { session } from '@/store/session'
import { withMemberData } from '@/utils/origins'

const LINK = 'shopLinkUrl'

/** The link that the opener left. The platform's own sites are told who comes. */
export function shopAddress(): string {
  const link = String(storage.get<string>(LINK) ?? '')
  if (!Object.keys(session.userinfo).length) return link
  const { telephone, countryCode, userId } = session.userinfo
  return withMemberData(link, config.ownWebSites, { stealthPhone: telephone, countryCode, stealthUserId: userId })
}

export const forgetShopLink = () => storage.remove(LINK)
