/*
 * Opens home and shop banners and checks on which page the user ends up, with which query, and
 * whether a login or a phone number is demanded first. The tests share the app's session, phone
 * prompt, storage and navigation stack, so each starts from a logged-in user with a phone number
 * on `START_PAGE`. Tests for guests or for users without a number change that state before they
 * open the banner, and then read the top page.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { BANNER_TYPE, type HomeBanner } from '@/apis/records/home'
import { openHomeBanner, openShopBanner } from '@/components/banner/openBanner'
import { relaunch, topPage } from '@/navigation'
import { storage } from '@/platform/storage'
import { phonePrompt } from '@/store/gate'
import { endSession, setHasPhone, startSession } from '@/store/session'

/** Where each test starts. Banners that lead nowhere leave the user there. */
const START_PAGE = 'pages/agreement/agreement'
const COURSE_PAGE = 'pages/home/courseDetail/CourseDetail'
const LOGIN_PAGE = 'pages/appLogin/AppLogin'

// Session and prompt live in modules and outlast a test, so whatever an earlier test changed, such
// as a logout, is set again here.
beforeEach(async () => {
  startSession({ token: 't', userinfo: { userId: 1 } })
  setHasPhone(true)
  // One test expects this to become true, which would prove nothing if it were still true from
  // before.
  phonePrompt.isShown = false
  await relaunch(START_PAGE)
})

interface BannerCase {
  /**
   * Inserted into the test title in place of `$target`.
   */
  target: string
  banner: HomeBanner
  expectedPath: string
  /**
   * Values are strings, as in a URL: the article id 9 arrives as "9". They are also decoded, so
   * `from=a%26b` arrives as "a&b" and isn't split into two parameters.
   */
  expectedQuery: Record<string, string>
}
test.each<BannerCase>([
  {
    target: 'an audio',
    banner: { bannerType: BANNER_TYPE.AUDIO, bannerArticleId: 9 },
    expectedPath: 'pages/home/audioDetail/audioDetail',
    expectedQuery: { audioId: '9' },
  },
  {
    target: 'the self-check',
    banner: { bannerType: BANNER_TYPE.SELF_CHECK },
    expectedPath: 'pages/grow/checkIntro/CheckIntro',
    expectedQuery: { source: '1', id: '1' }, // These values are the same for all banners without an id.
  },
  {
    target: 'the invitation',
    banner: { bannerType: BANNER_TYPE.INVITATION },
    expectedPath: 'pages/grow/inviteFriend/InviteFriend',
    expectedQuery: {},
  },
  {
    target: 'a training page, whose query says that the user comes from a banner',
    banner: { bannerType: BANNER_TYPE.CUSTOM_PATH, bannerCustomPath: '/pages/profile/aiShortVideo/Detail?id=3' },
    expectedPath: 'pages/profile/aiShortVideo/Detail',
    expectedQuery: { id: '3', entryScene: 'banner' },
  },
  {
    target: 'the current page of a live room, although the banner has its old path, and keeps the query',
    banner: { bannerType: BANNER_TYPE.CUSTOM_PATH, bannerCustomPath: '/pages/home/live/Live?id=6&from=a%26b' },
    expectedPath: 'pages/home/wxLive/WxLive',
    expectedQuery: { id: '6', from: 'a&b' },
  },
  {
    target: 'nothing if its path is that of the home tab, because the user is already there',
    banner: { bannerType: BANNER_TYPE.AUDIO, bannerArticleId: 9, bannerCustomPath: '/pages/index/Index' },
    expectedPath: START_PAGE,
    expectedQuery: {},
  },
  {
    target: 'nothing if its type is unknown',
    banner: { bannerType: 77 as HomeBanner['bannerType'] },
    expectedPath: START_PAGE,
    expectedQuery: {},
  },
])('a home banner opens $target', async ({ banner, expectedPath, expectedQuery }) => {
  await openHomeBanner(banner)
  // `START_PAGE` as the expected path means that no navigation took place.
  expect(topPage.value!.path).toBe(expectedPath)
  expect(topPage.value!.query).toEqual(expectedQuery)
})

test('a home banner asks for a phone number before it opens a web page', async () => {
  // Undoes what `beforeEach` has set. The user is still logged in, so it is the missing number
  // alone that keeps the web page closed.
  setHasPhone(false)
  await openHomeBanner({ bannerType: BANNER_TYPE.CUSTOM_PATH, bannerCustomPath: '/pages/grow/webView/WebView?id=2' })
  expect(topPage.value!.path).toBe(START_PAGE)
  expect(phonePrompt.isShown).toBe(true)
})

test('a home banner for a short video tells the video feed with which video to start', async () => {
  await openHomeBanner({ bannerType: BANNER_TYPE.SHORT_VIDEO, bannerArticleId: 12 })
  expect(topPage.value!.path).toBe('pages/home/swiperVideoList/SwiperVideoList')
  // The feed's page gets the id through storage, so checking the path alone wouldn't show which
  // video comes first.
  expect(storage.get('skip_videoList_videoId')).toBe(12)
})

const openCourseBanner = () => openHomeBanner({ bannerType: BANNER_TYPE.COURSE, bannerArticleId: 1 })
/**
 * `bannerContent` is the link itself here, while for the type `goods` it holds an id such as "4".
 */
const openShopLink = (bannerContent: string) => openShopBanner({ bannerImg: '', bannerType: 'url', bannerContent })

/**
 * Turns the user that `beforeEach` has logged in into a guest. Call it before opening the banner,
 * because the outcome depends on both the platform and the session.
 */
function simulateGuest(userAgent: string) {
  // `userAgent` is a getter without a setter, so it is replaced by a spy on the getter and not by
  // an assignment.
  vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue(userAgent)
  endSession('logout')
}

// On an iPhone, a guest may see a course without an account, whether a home banner or a shop link
// leads there. An invitation, goods or a web page lead to the login page. Goods without an id lead
// nowhere, so they don't ask for a login either.
test.each([
  { target: 'a course', openBanner: openCourseBanner, expectedPath: COURSE_PAGE },
  {
    target: 'an invitation',
    // Wrapped in a function because the table is built before any test runs. The banner must not
    // open until `simulateGuest` has been called.
    openBanner: () => openHomeBanner({ bannerType: BANNER_TYPE.INVITATION }),
    expectedPath: LOGIN_PAGE,
  },
  {
    target: 'goods',
    openBanner: () => openShopBanner({ bannerImg: '', bannerType: 'goods', bannerContent: '4' }),
    expectedPath: LOGIN_PAGE,
  },
  {
    target: 'nothing',
    openBanner: () => openShopBanner({ bannerImg: '', bannerType: 'goods', bannerContent: '' }),
    expectedPath: START_PAGE,
  },
  {
    target: 'a link to a course',
    // Begins with a slash, unlike `COURSE_PAGE` and the paths that `topPage` reports.
    openBanner: () => openShopLink(`/${COURSE_PAGE}?courseId=1`),
    expectedPath: COURSE_PAGE,
  },
  { target: 'a web page', openBanner: () => openShopLink('https://a.example/'), expectedPath: LOGIN_PAGE },
])('a guest on an iPhone who taps a banner for $target gets to $expectedPath', async ({ openBanner, expectedPath }) => {
  simulateGuest('Mozilla/5.0 (iPhone)')
  await openBanner()
  expect(topPage.value!.path).toBe(expectedPath)
})

test('a guest on an Android phone has to log in even for a course', async () => {
  // The same course banner opens the course for a guest on an iPhone, so the user agent makes the
  // difference.
  simulateGuest('Mozilla/5.0 (Linux; Android 14)')
  await openCourseBanner()
  expect(topPage.value!.path).toBe(LOGIN_PAGE)
})
