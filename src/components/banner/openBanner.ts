import { BANNER_TYPE, type HomeBanner } from '@/apis/records/home'
import type { ShopBanner } from '@/apis/records/shop'
import { push } from '@/navigation'
import { openContent, type ContentKindByCode } from '@/services/content'
import { openShortVideo } from '@/services/shortVideos'
import { isOpenToGuests } from '@/services/guestPages'
import { addEntryScene, openHomeLink } from '@/services/homeLinks'
import { followLink } from '@/services/links'
import { requireLogin } from '@/store/gate'

/** The banner types that lead to a single article, course or the like. */
const CONTENT_KINDS: ContentKindByCode = {
  [BANNER_TYPE.AUDIO]: 'audio',
  [BANNER_TYPE.ARTICLE]: 'article',
  [BANNER_TYPE.COLUMN]: 'column',
  [BANNER_TYPE.COURSE]: 'course',
}

const HOME_TAB_LINK = '/pages/index/Index'

/** The self-check (a health questionnaire) that opens if the banner has no id. */
const DEFAULT_SELF_CHECK_ID = 1

/** Tells the self-check that the user comes from a banner of the home tab. */
const HOME_BANNER_SOURCE = 1

/** Opens what a banner of the home tab links to, or the login page if the user has to log in first. */
export async function openHomeBanner(banner: HomeBanner): Promise<unknown> {
  const { bannerType: type, bannerArticleId: id, bannerCustomPath: customPath = '' } = banner
  if (customPath === HOME_TAB_LINK) return // The user is already there.
  const mayOpen = requireLogin({ allowIosGuestBrowse: isHomeBannerOpenToGuests(type, customPath) })
  if (!mayOpen) return

  switch (type) {
    case BANNER_TYPE.CUSTOM_PATH:
      // Not `followLink`, as in the shop: from the home tab, live rooms and web pages require a phone number.
      return openHomeLink(recordBannerEntry(customPath))
    case BANNER_TYPE.SHORT_VIDEO:
      return openShortVideo({ videoId: Number(id) })
    case BANNER_TYPE.SELF_CHECK:
      return openContent('selfCheck', id || DEFAULT_SELF_CHECK_ID, { source: HOME_BANNER_SOURCE })
    case BANNER_TYPE.INVITATION:
      return push('pages/grow/inviteFriend/InviteFriend')
    case BANNER_TYPE.DAILY_AUDIO:
      return push('pages/home/dayClassList/dayClassList')
    default:
      return openContent(CONTENT_KINDS[type], id) // Does nothing for types that this version of the app doesn't know.
  }
}

/** Opens what a banner of the shop links to, or the login page if the user has to log in first. */
export async function openShopBanner({ bannerType, bannerContent }: ShopBanner): Promise<void> {
  if (!bannerContent) return // The banner is only a picture.
  const mayOpen = requireLogin({ allowIosGuestBrowse: bannerType === 'url' && isOpenToGuests(bannerContent) })
  if (!mayOpen) return

  switch (bannerType) {
    case 'goods':
      return openContent('goods', bannerContent)
    case 'url':
      return followLink(recordBannerEntry(bannerContent))
  }
}

/** Whether guests may open a banner of the home tab on iPhones, without logging in. */
function isHomeBannerOpenToGuests(type: number, customPath: string): boolean {
  if (type === BANNER_TYPE.CUSTOM_PATH) return isOpenToGuests(customPath)
  const isSingleContent = type in CONTENT_KINDS
  return isSingleContent || type === BANNER_TYPE.SHORT_VIDEO || type === BANNER_TYPE.DAILY_AUDIO
}

/**
 * Returns the link of a banner. If it leads to a training, also stores that the user comes from a banner, and adds this
 * to the link.
 */
const recordBannerEntry = (url: string) => addEntryScene('banner', { url }).url
