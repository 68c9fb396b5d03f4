import { beforeEach, expect, test, vi } from 'vitest'
import type { HomeBanner } from '@/apis/records/home'
import { openHomeBanner, openShopBanner } from '@/components/banner/openBanner'
import { relaunch, topPage } from '@/navigation'
import { storage } from '@/platform/storage'
import {
  appendTrainingEntryScene,
  getTrainingEntrySceneForOrder,
  markTrainingEntrySceneForTarget,
} from '@/services/trainingEntry'
import { phonePrompt } from '@/store/gate'
import { endSession, startSession } from '@/store/session'

const HOME = 'pages/agreement/agreement'
const IPHONE = 'Mozilla/5.0 (iPhone)'
const where = () => ({ path: topPage.value!.path, query: topPage.value!.query })

beforeEach(async () => {
  endSession('deleted')
  localStorage.clear()
  startSession({ token: 't', userinfo: { userId: 1 } })
  phonePrompt.isShown = false
  await relaunch(HOME)
})

const WEB = '/pages/grow/webView/WebView?id=2'
const LIVE = '/pages/home/live/Live?id=6&from=a%26b'
const AI = '/pages/profile/aiShortVideo/Detail?id=3'
test.each([
  [{ bannerType: 1, bannerArticleId: 9 }, 'pages/home/audioDetail/audioDetail', { audioId: '9' }],
  [{ bannerType: 4 }, 'pages/grow/checkIntro/CheckIntro', { source: '1', id: '1' }],
  [{ bannerType: 5 }, 'pages/grow/inviteFriend/InviteFriend', {}],
  [{ bannerType: 6, bannerCustomPath: AI }, 'pages/profile/aiShortVideo/Detail', { id: '3', entryScene: 'banner' }],
  [{ bannerType: 6, bannerCustomPath: LIVE }, 'pages/home/wxLive/WxLive', { id: '6', from: 'a&b' }],
  [{ bannerType: 1, bannerArticleId: 9, bannerCustomPath: '/pages/index/Index' }, HOME, {}],
  [{ bannerType: 77 }, HOME, {}],
])('the home banner %o leads to %s', async (banner, path, query) => {
  storage.set('isBindTel', 1)
  startSession({ token: 't', userinfo: { userId: 1, telephone: '138' } })
  await openHomeBanner(banner as HomeBanner)
  expect(where()).toEqual({ path, query })
})

test('a web page behind a banner wants a bound phone', async () => {
  await openHomeBanner({ bannerLogo: '', bannerType: 6, bannerCustomPath: WEB })
  expect([where().path, phonePrompt.isShown]).toEqual([HOME, true])
})

test('the feed learns which video to start with', async () => {
  await openHomeBanner({ bannerLogo: '', bannerType: 0, bannerArticleId: 12 })
  expect([where().path, storage.get('skip_videoList_videoId')]).toEqual([
    'pages/home/swiperVideoList/SwiperVideoList',
    12,
  ])
})

const COURSE = 'pages/home/courseDetail/CourseDetail'
const LOGIN = 'pages/appLogin/AppLogin'
test.each([
  ['an article', () => openHomeBanner({ bannerLogo: '', bannerType: 8, bannerArticleId: 1 }), COURSE],
  ['an invitation', () => openHomeBanner({ bannerLogo: '', bannerType: 5 }), LOGIN],
  ['goods', () => openShopBanner({ bannerImg: '', bannerType: 'goods', bannerContent: '4' }), LOGIN],
  [
    'a public page of the shop',
    () => openShopBanner({ bannerImg: '', bannerType: 'url', bannerContent: `/${COURSE}?courseId=1` }),
    COURSE,
  ],
  [
    'a web address of the shop',
    () => openShopBanner({ bannerImg: '', bannerType: 'url', bannerContent: 'https://a.example/' }),
    LOGIN,
  ],
])('a guest on iOS who taps %s', async (_, open, path) => {
  vi.useFakeTimers()
  vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue(IPHONE)
  endSession('logout')
  await open()
  await vi.advanceTimersByTimeAsync(500) // until then the login page opens only once
  vi.useRealTimers()
  expect(where().path).toBe(path)
})

test('the way to a training ticket is known for ten days', () => {
  const DAYS = 864_000_000
  const target = { miniProgramPagePath: AI }
  expect(getTrainingEntrySceneForOrder()).toBe('other')
  expect([
    markTrainingEntrySceneForTarget(target, 'popup', 1000),
    markTrainingEntrySceneForTarget(`${AI}Extra`.replace('?id=3', ''), 'banner'),
  ]).toEqual([true, false])
  expect([
    getTrainingEntrySceneForOrder(1000 + DAYS),
    getTrainingEntrySceneForOrder(1001 + DAYS),
    storage.keys().includes('vlmr_training_entry_scene_context'),
  ]).toEqual(['popup', 'other', false])
})

test.each([
  [AI, `${AI}&entryScene=banner`],
  [
    'https://a.example/#/pages/profile/landingTraining/LandingTraining',
    'https://a.example/#/pages/profile/landingTraining/LandingTraining?entryScene=banner',
  ],
  [`${AI}&entryScene=other&x=1`, `${AI}&entryScene=banner&x=1`],
  ['/pages/profile/trainingCampList/TrainingCampList', '/pages/profile/trainingCampList/TrainingCampList'],
])('%s tells its page the scene', (link, marked) => expect(appendTrainingEntryScene(link, 'banner')).toBe(marked))
