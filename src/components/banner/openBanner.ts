import { BANNER_TYPE, type HomeBanner } from '@/apis/records/home'
import type { ShopBanner } from '@/apis/records/shop'
import { push } from '@/navigation'
import { openContent, openShortVideo, type ContentKindByCode } from '@/services/content'
import { isOpenToGuests } from '@/services/guestPages'
import { addEntryScene, openHomeLink } from '@/services/homeLinks'
import { goLinkUrl } from '@/services/links'
import { requireLogin } from '@/store/gate'

const CONTENT_KINDS: ContentKindByCode = {
  [BANNER_TYPE.AUDIO]: 'audio',
  [BANNER_TYPE.ARTICLE]: 'article',
  [BANNER_TYPE.COLUMN]: 'column',
  [BANNER_TYPE.COURSE]: 'course',
}

const DEFAULT_CHECK_ID = 1
/** Tells the self-check that the user comes from a banner of the home tab. */
const HOME_BANNER_SOURCE = 1

/** Opens what a banner of the home tab links to. */
export async function openHomeBanner(banner: HomeBanner): Promise<void> {
  const { bannerType: type, bannerArticleId: id, bannerCustomPath: customPath = '' } = banner
  if (customPath === '/pages/index/Index') return
  if (!requireLogin({ allowIosGuestBrowse: isHomeBannerOpenToGuests(type, customPath) })) return
  if (type === BANNER_TYPE.CUSTOM_PATH) await openHomeLink(addBannerScene(customPath))
  else if (type === BANNER_TYPE.VIDEO_FEED) await openShortVideo({ videoId: Number(id) })
  else if (type === BANNER_TYPE.SELF_CHECK)
    await openContent('selfCheck', id || DEFAULT_CHECK_ID, { source: HOME_BANNER_SOURCE })
  else if (type === BANNER_TYPE.INVITATION) await push('pages/grow/inviteFriend/InviteFriend')
  else if (type === BANNER_TYPE.DAILY_AUDIO) await push('pages/home/dayClassList/dayClassList')
  else await openContent(CONTENT_KINDS[type], id)
}

/** Opens what a banner of the shop links to. */
export async function openShopBanner({ bannerType, bannerContent }: ShopBanner): Promise<void> {
  const isForGuests = bannerType === 'url' && isOpenToGuests(bannerContent)
  if (!requireLogin({ allowIosGuestBrowse: isForGuests })) return
  if (bannerType === 'goods') await openContent('goods', bannerContent)
  else if (bannerType === 'url' && bannerContent) await goLinkUrl(addBannerScene(bannerContent))
}

function isHomeBannerOpenToGuests(type: HomeBanner['bannerType'], customPath: string): boolean {
  if (type === BANNER_TYPE.CUSTOM_PATH) return isOpenToGuests(customPath)
  return type === BANNER_TYPE.VIDEO_FEED || type === BANNER_TYPE.DAILY_AUDIO || type in CONTENT_KINDS
}

/** Adds to a link that the user comes from a banner. */
const addBannerScene = (url: string) => addEntryScene('banner', { url }).url
