import { beforeEach, describe, expect, test, vi } from 'vitest'
import { relaunch, topPage } from '@/navigation'
import { feedback } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { goLinkUrl, openQuickLink } from '@/services/links'
import { isConfiguredLiveWebviewUrl } from '@/services/live/sites'

const FIRST_PAGE = 'pages/agreement/agreement'
const SHOP_WEB_VIEW = 'pages/grow/shopWebView/ShopWebView'
const LIVE_WEB_VIEW = 'pages/live/webview/LiveWebview'
/** Storage key: the address that the shop's web view shows. */
const WEB_VIEW_ADDRESS_KEY = 'shopLinkUrl'

beforeEach(async () => {
  localStorage.clear()
  feedback.toast = undefined
  await relaunch(FIRST_PAGE)
})

describe('a link', () => {
  test.each([
    { link: '/pages/index/Index', path: 'pages/index/Index', query: {} },
    {
      link: '/pages/home/courseDetail/CourseDetail?id=1&from=https://a.example/x',
      path: 'pages/home/courseDetail/CourseDetail',
      query: { id: '1', from: 'https://a.example/x' },
    },
    // The page was renamed.
    { link: 'pages/home/live/Live?id=3', path: 'pages/home/wxLive/WxLive', query: { id: '3' } },
    { link: 'javascript:alert(1)', path: FIRST_PAGE, query: {} },
  ])('such as $link leads to $path', async ({ link, path, query }) => {
    await goLinkUrl(link)
    expect(topPage.value?.path).toBe(path)
    expect(topPage.value?.query).toEqual(query)
    expect(storage.get(WEB_VIEW_ADDRESS_KEY)).toBeUndefined()
  })

  test('to a website opens in the web view', async () => {
    await goLinkUrl(' HTTPS://a.example/x?to=/pages/index/Index ')
    expect(topPage.value?.path).toBe(SHOP_WEB_VIEW)
    expect(storage.get(WEB_VIEW_ADDRESS_KEY)).toBe('HTTPS://a.example/x?to=/pages/index/Index')
  })

  test.each([
    { link: 'tel:400-123 4567', dialedNumber: '400-1234567' },
    { link: 'tel:%2B86%20400%2D1234;ext=5', dialedNumber: '+86400-1234' },
  ])('such as $link dials $dialedNumber', async ({ link, dialedNumber }) => {
    const callPhone = vi.fn(async (_name: string, _argument: unknown) => undefined)
    vi.stubGlobal('velmoraBridge', { os: 'android', call: callPhone })
    await goLinkUrl(link)
    expect(callPhone.mock.calls).toEqual([['dial', dialedNumber]])
  })

  test('to a live room opens with a permission for one minute', async () => {
    const url = `${location.origin}/live-web/#/pages/live/detail?liveId=8`
    await goLinkUrl(url)
    expect(topPage.value?.path).toBe(LIVE_WEB_VIEW)
    expect(topPage.value?.query).toEqual({ url })
    const permission = storage.get<{ url: string; expiresAt: number }>('authorizedLivePaymentWebview')!
    expect(permission.url).toBe(url)
    expect(Math.abs(permission.expiresAt - Date.now() - 60_000)).toBeLessThan(1000)
  })

  test.each([
    ['https://LIVE.example/#/pages/live/entry', true],
    ['https://live.example/room?a=1#/pages/live/detail/index?liveId=1', true],
    ['https://live.example/#/pages/live/details', false],
    ['https://live.example/pages/live/detail', false],
    ['http://live.example/#/pages/live/detail', false],
    ['https://live.example@evil.example/#/pages/live/detail', false],
    ['https://live.example.evil.example/#/pages/live/detail', false],
  ])('to %s leads to a live room: %s', (link, isLiveRoom) => {
    expect(isConfiguredLiveWebviewUrl(link, ' https://live.example/ ')).toBe(isLiveRoom)
  })
})

describe('a quick link to a mini program', () => {
  const QUICK_LINK = {
    type: '3',
    miniProgramAppId: 'wx1',
    miniProgramOriginalId: 'gh_1',
    miniProgramPagePath: 'pages/a?id=1',
    miniProgramEnvVersion: 'trial',
    targetProduct: 'vlmr_ai',
    url: 'https://ai.example/x?source_type=h5',
  }
  const LAUNCHED_PROGRAM = {
    originalId: 'gh_1',
    path: 'pages/a?id=1&source_platform=vlmr&source_type=app',
    type: 2,
  }
  const WEB_ADDRESS = 'https://ai.example/x?source_platform=vlmr&source_type=app'

  /** Simulates a phone, and returns which mini programs it is asked to open. */
  function stubWechat({ isInstalled = true, canOpenPrograms = true } = {}) {
    const launchedPrograms: unknown[] = []
    vi.stubGlobal('velmoraBridge', {
      os: 'android',
      async call(name: string, argument: unknown) {
        if (name === 'isInstalled') return isInstalled
        if (name !== 'launchMiniProgram') return undefined
        launchedPrograms.push(argument)
        if (!canOpenPrograms) throw new Error('failed')
      },
    })
    return launchedPrograms
  }

  test('opens the mini program', async () => {
    const launchedPrograms = stubWechat()
    await openQuickLink(QUICK_LINK)
    expect(launchedPrograms).toEqual([LAUNCHED_PROGRAM])
    expect(storage.get(WEB_VIEW_ADDRESS_KEY)).toBeUndefined()
    expect(feedback.toast).toBeUndefined()
  })

  test('opens its web address if WeChat fails to open the mini program', async () => {
    const launchedPrograms = stubWechat({ canOpenPrograms: false })
    await openQuickLink(QUICK_LINK)
    expect(launchedPrograms).toEqual([LAUNCHED_PROGRAM])
    expect(storage.get(WEB_VIEW_ADDRESS_KEY)).toBe(WEB_ADDRESS)
    expect(feedback.toast).toBeUndefined()
  })

  test('opens its web address, and says why, if WeChat is missing', async () => {
    const launchedPrograms = stubWechat({ isInstalled: false })
    await openQuickLink(QUICK_LINK)
    expect(launchedPrograms).toEqual([])
    expect(storage.get(WEB_VIEW_ADDRESS_KEY)).toBe(WEB_ADDRESS)
    expect(feedback.toast?.text).toBe('请先安装微信')
  })

  test('opens its web address if the mini program has no original id', async () => {
    const launchedPrograms = stubWechat()
    await openQuickLink({ ...QUICK_LINK, miniProgramOriginalId: '' })
    expect(launchedPrograms).toEqual([])
    expect(storage.get(WEB_VIEW_ADDRESS_KEY)).toBe(WEB_ADDRESS)
    expect(feedback.toast).toBeUndefined()
  })

  test('says so if it leads nowhere', async () => {
    const launchedPrograms = stubWechat()
    await openQuickLink({ ...QUICK_LINK, miniProgramOriginalId: '', url: '' })
    expect(launchedPrograms).toEqual([])
    expect(storage.get(WEB_VIEW_ADDRESS_KEY)).toBeUndefined()
    expect(feedback.toast?.text).toBe('暂无可跳转地址')
  })
})
