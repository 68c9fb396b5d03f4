import { beforeEach, expect, test, vi } from 'vitest'
import { BANNER_TYPE, type HomeBanner } from '@/apis/records/home'
import { openHomeBanner, openShopBanner } from '@/components/banner/openBanner'
import { relaunch, topPage } from '@/navigation'
import { storage } from '@/platform/storage'
import { phonePrompt } from '@/store/gate'
import { endSession, setBindTel, startSession } from '@/store/session'

/** Where each test starts. Banners that lead nowhere leave the user there. */
const START_PAGE = 'pages/agreement/agreement'
const COURSE_PAGE = 'pages/home/courseDetail/CourseDetail'
const LOGIN_PAGE = 'pages/appLogin/AppLogin'

beforeEach(async () => {
  startSession({ token: 't', userinfo: { userId: 1 } })
  setBindTel(true)
  phonePrompt.isShown = false
  await relaunch(START_PAGE)
})

interface BannerCase {
  target: string
  banner: HomeBanner
  path: string
  query: Record<string, string>
}
test.each<BannerCase>([
  {
    target: 'an audio',
    banner: { bannerType: BANNER_TYPE.AUDIO, bannerArticleId: 9 },
    path: 'pages/home/audioDetail/audioDetail',
    query: { audioId: '9' },
  },
  {
    target: 'the self-check',
    banner: { bannerType: BANNER_TYPE.SELF_CHECK },
    path: 'pages/grow/checkIntro/CheckIntro',
    query: { source: '1', id: '1' },
  },
  {
    target: 'the invitation',
    banner: { bannerType: BANNER_TYPE.INVITATION },
    path: 'pages/grow/inviteFriend/InviteFriend',
    query: {},
  },
  {
    target: 'a training page, which learns that the user comes from a banner',
    banner: { bannerType: BANNER_TYPE.CUSTOM_PATH, bannerCustomPath: '/pages/profile/aiShortVideo/Detail?id=3' },
    path: 'pages/profile/aiShortVideo/Detail',
    query: { id: '3', entryScene: 'banner' },
  },
  {
    target: 'the current page of a live room, although the banner has its old path',
    banner: { bannerType: BANNER_TYPE.CUSTOM_PATH, bannerCustomPath: '/pages/home/live/Live?id=6&from=a%26b' },
    path: 'pages/home/wxLive/WxLive',
    query: { id: '6', from: 'a&b' },
  },
  {
    target: 'nothing if its path is that of the home tab, whatever its type',
    banner: { bannerType: BANNER_TYPE.AUDIO, bannerArticleId: 9, bannerCustomPath: '/pages/index/Index' },
    path: START_PAGE,
    query: {},
  },
  {
    target: 'nothing if its type is unknown',
    banner: { bannerType: 77 as HomeBanner['bannerType'] },
    path: START_PAGE,
    query: {},
  },
])('a home banner opens $target', async ({ banner, path, query }) => {
  await openHomeBanner(banner)
  expect(topPage.value!.path).toBe(path)
  expect(topPage.value!.query).toEqual(query)
})

test('asks for a phone number before opening a web page', async () => {
  setBindTel(false)
  await openHomeBanner({ bannerType: BANNER_TYPE.CUSTOM_PATH, bannerCustomPath: '/pages/grow/webView/WebView?id=2' })
  expect(topPage.value!.path).toBe(START_PAGE)
  expect(phonePrompt.isShown).toBe(true)
})

test('tells the video feed with which video to start', async () => {
  await openHomeBanner({ bannerType: BANNER_TYPE.SHORT_VIDEO, bannerArticleId: 12 })
  expect(topPage.value!.path).toBe('pages/home/swiperVideoList/SwiperVideoList')
  expect(storage.get('skip_videoList_videoId')).toBe(12)
})

// On iPhones, users can see courses without an account. On other phones, every banner needs a login.
const openShopLink = (bannerContent: string) => openShopBanner({ bannerImg: '', bannerType: 'url', bannerContent })
test.each([
  {
    target: 'a course',
    open: () => openHomeBanner({ bannerType: BANNER_TYPE.COURSE, bannerArticleId: 1 }),
    path: COURSE_PAGE,
  },
  {
    target: 'an invitation',
    open: () => openHomeBanner({ bannerType: BANNER_TYPE.INVITATION }),
    path: LOGIN_PAGE,
  },
  {
    target: 'goods',
    open: () => openShopBanner({ bannerImg: '', bannerType: 'goods', bannerContent: '4' }),
    path: LOGIN_PAGE,
  },
  { target: 'a link to a course', open: () => openShopLink(`/${COURSE_PAGE}?courseId=1`), path: COURSE_PAGE },
  { target: 'a web address', open: () => openShopLink('https://a.example/'), path: LOGIN_PAGE },
])('a guest on an iPhone who taps a banner for $target gets to $path', async ({ open, path }) => {
  vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue('Mozilla/5.0 (iPhone)')
  endSession('logout')
  await open()
  expect(topPage.value!.path).toBe(path)
})
