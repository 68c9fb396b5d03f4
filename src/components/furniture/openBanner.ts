import type { HomeBanner } from '@/apis/records/home'
import type { ShopBanner } from '@/apis/records/shop'
import { push, relaunch } from '@/navigation'
import { storage } from '@/platform/storage'
import { isOpenToGuests } from '@/services/guestPages'
import { comingFrom, openHomeLink } from '@/services/homeLinks'
import { goLinkUrl } from '@/services/links'
import { passLogin } from '@/store/gate'

/** Where the banners of the home tab and of the shop lead. */

const fromBanner = (url: string) => comingFrom('banner', { url }).url

export async function openShopBanner({ bannerType, bannerContent }: ShopBanner): Promise<void> {
  if (!passLogin({ allowIosGuestBrowse: bannerType === 'url' && isOpenToGuests(bannerContent) })) return
  if (bannerType === 'goods') await push('pages/shoping/shopDetail/ShopDetail', { id: bannerContent })
  else await goLinkUrl(fromBanner(bannerContent))
}

const FEED = 0
const OWN_PATH = 6
/** The pages behind the other types, with the name that the banner's id has there; guests may see most of them. */
const PAGES: Record<number, { path: string; id?: string; guests?: boolean }> = {
  1: { path: 'pages/home/audioDetail/audioDetail', id: 'audioId', guests: true },
  2: { path: 'pages/home/imageAndTextDetails/ImageAndTextDetails', id: 'articleId', guests: true },
  3: { path: 'pages/home/curriculum/Curriculum', id: 'columnId', guests: true },
  4: { path: 'pages/grow/checkIntro/CheckIntro', id: 'id' },
  5: { path: 'pages/grow/inviteFriend/InviteFriend' },
  7: { path: 'pages/home/dayClassList/dayClassList', guests: true },
  8: { path: 'pages/home/courseDetail/CourseDetail', id: 'courseId', guests: true },
}
const SELF_CHECK = 4

export async function openHomeBanner({
  bannerType: type,
  bannerArticleId: id,
  bannerCustomPath: own = '',
}: HomeBanner): Promise<void> {
  if (own === '/pages/index/Index') return
  const page = PAGES[type]
  if (!passLogin({ allowIosGuestBrowse: type === FEED || page?.guests || (type === OWN_PATH && isOpenToGuests(own)) }))
    return
  if (type === OWN_PATH) return openHomeLink(fromBanner(own))
  if (type === FEED) {
    storage.set('skip_videoList_videoId', id)
    await relaunch('pages/home/swiperVideoList/SwiperVideoList')
  } else if (type === SELF_CHECK) await push(page.path, { source: 1, id: id || 1 })
  else if (page) await push(page.path, page.id ? { [page.id]: id } : undefined)
}
