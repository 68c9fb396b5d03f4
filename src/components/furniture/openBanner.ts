/*
 * Turns a tapped banner into a navigation. Both functions first work out whether guests may open
 * the target, hand that to `passLogin`, and stop if it refuses; only then does the banner's type
 * pick the opener. Custom addresses go through `fromBanner` on the way.
 */
import type { HomeBanner } from '@/apis/records/home'
import type { ShopBanner } from '@/apis/records/shop'
import { push } from '@/navigation'
import { openContent, openShortVideo, type Numbering } from '@/services/content'
import { isOpenToGuests } from '@/services/guestPages'
import { comingFrom, openHomeLink } from '@/services/homeLinks'
import { goLinkUrl } from '@/services/links'
import { passLogin } from '@/store/gate'

/** Where the banners of the home tab and of the shop lead. */

const fromBanner = (url: string) => comingFrom('banner', { url }).url

export async function openShopBanner({ bannerType, bannerContent }: ShopBanner): Promise<void> {
  if (!passLogin({ allowIosGuestBrowse: bannerType === 'url' && isOpenToGuests(bannerContent) })) return
  if (bannerType === 'goods') await openContent('goods', bannerContent)
  else await goLinkUrl(fromBanner(bannerContent))
}

const FEED = 0
const SELF_CHECK = 4
const INVITATION = 5
const OWN_PATH = 6
const DAILY_AUDIO = 7
const CONTENTS: Numbering = { 1: 'audio', 2: 'article', 3: 'column', 8: 'course' }

export async function openHomeBanner({
  bannerType: type,
  bannerArticleId: id,
  bannerCustomPath: own = '',
}: HomeBanner): Promise<void> {
  // This path is the home tab, where the banner already is, so nothing opens and no login is asked
  // for, whatever the type.
  if (own === '/pages/index/Index') return
  // An own path needs the consent of `isOpenToGuests`, the other types are decided by number: 2 is
  // a key of `CONTENTS` and gives true, 4 and 5 give false.
  const forGuests = type === OWN_PATH ? isOpenToGuests(own) : type === FEED || type === DAILY_AUDIO || type in CONTENTS
  if (!passLogin({ allowIosGuestBrowse: forGuests })) return
  if (type === OWN_PATH) await openHomeLink(fromBanner(own))
  else if (type === FEED) await openShortVideo({ videoId: Number(id) })
  else if (type === SELF_CHECK) await openContent('selfCheck', id || 1, { source: 1 })
  else if (type === INVITATION) await push('pages/grow/inviteFriend/InviteFriend')
  else if (type === DAILY_AUDIO) await push('pages/home/dayClassList/dayClassList')
  else await openContent(CONTENTS[type], id)
}
