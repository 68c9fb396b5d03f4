import { BANNER, type HomeBanner } from '@/apis/records/home'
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
  else if (bannerType === 'url' && bannerContent) await goLinkUrl(fromBanner(bannerContent))
}

const CONTENTS: Numbering = {
  [BANNER.AUDIO]: 'audio',
  [BANNER.ARTICLE]: 'article',
  [BANNER.COLUMN]: 'column',
  [BANNER.COURSE]: 'course',
}

export async function openHomeBanner({
  bannerType: type,
  bannerArticleId: id,
  bannerCustomPath: own = '',
}: HomeBanner): Promise<void> {
  if (own === '/pages/index/Index') return
  const forGuests =
    type === BANNER.OWN_PATH
      ? isOpenToGuests(own)
      : type === BANNER.VIDEO_FEED || type === BANNER.MINUTES || type in CONTENTS
  if (!passLogin({ allowIosGuestBrowse: forGuests })) return
  if (type === BANNER.OWN_PATH) await openHomeLink(fromBanner(own))
  else if (type === BANNER.VIDEO_FEED) await openShortVideo({ videoId: Number(id) })
  else if (type === BANNER.SELF_CHECK) await openContent('selfCheck', id || 1, { source: 1 })
  else if (type === BANNER.INVITATION) await push('pages/grow/inviteFriend/InviteFriend')
  else if (type === BANNER.MINUTES) await push('pages/home/dayClassList/dayClassList')
  else await openContent(CONTENTS[type], id)
}
