/** Where links lead: to pages of the app, websites, phone numbers, live rooms and mini programs. */

import { beforeEach, describe, expect, onTestFinished, test, vi } from 'vitest'
import { relaunch, topPage } from '@/navigation'
import { feedback } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { followLink, openQuickLink } from '@/services/links'
import { stubNativeBridge } from '../support/nativeBridge'

/**
 * Each test starts on this page, so finding it still on top means that the link opened no page.
 */
const FIRST_PAGE = 'pages/agreement/agreement'
const WEB_VIEW = 'pages/grow/shopWebView/ShopWebView'
const LIVE_WEB_VIEW = 'pages/live/webview/LiveWebview'

/** Storage key: the address that the page `WEB_VIEW` loads. */
const WEB_ADDRESS_KEY = 'shopLinkUrl'

// The modules are imported once and shared by all tests here, so the stored address, the toast and
// the open pages would otherwise carry over from one test to the next.
beforeEach(async () => {
  localStorage.clear()
  feedback.toast = undefined
  await relaunch(FIRST_PAGE)
})

describe('followLink', () => {
  test.each([
    { link: '/pages/index/Index', path: 'pages/index/Index', query: {} },
    {
      link: '/pages/home/courseDetail/CourseDetail?id=1&from=https://a.example/x',
      path: 'pages/home/courseDetail/CourseDetail',
      query: { id: '1', from: 'https://a.example/x' },
    },
    // The page was renamed.
    { link: 'pages/home/live/Live?id=3', path: 'pages/home/wxLive/WxLive', query: { id: '3' } },
  ])('the link $link opens $path', async ({ link, path, query }) => {
    await followLink(link)
    expect(topPage.value?.path).toBe(path)
    expect(topPage.value?.query).toEqual(query)
    // A link to a page of the app must not leave an address behind for the web view.
    expect(storage.get(WEB_ADDRESS_KEY)).toBeUndefined()
  })

  test('a link that would run a script is ignored', async () => {
    await followLink('javascript:alert(1)')
    expect(topPage.value?.path).toBe(FIRST_PAGE)
    expect(storage.get(WEB_ADDRESS_KEY)).toBeUndefined()
  })

  test('a website opens in the web view', async () => {
    // The address is trimmed, and the path in its query isn't taken for a page of the app.
    await followLink(' HTTPS://a.example/x?to=/pages/index/Index ')
    expect(topPage.value?.path).toBe(WEB_VIEW)
    // The scheme is recognized in capitals too, but the address is stored as it was written.
    expect(storage.get(WEB_ADDRESS_KEY)).toBe('HTTPS://a.example/x?to=/pages/index/Index')
  })

  test.each([
    { link: 'tel:400-123 4567', dialedNumber: '400-1234567' },
    // Escaped characters are decoded, and the extension (`ext`) is dropped.
    { link: 'tel:%2B86%20400%2D1234;ext=5', dialedNumber: '+86400-1234' },
  ])('the link $link dials $dialedNumber', async ({ link, dialedNumber }) => {
    const { calls } = stubNativeBridge()
    await followLink(link)
    // The first number only loses its space. The second decodes to `+86 400-1234` once `;ext=5` is
    // gone, and then loses its space as well. Comparing the whole list also shows that the bridge
    // got no other call.
    expect(calls).toEqual([['dial', dialedNumber]])
  })

  test('a live room opens, and its address is authorized for one minute', async () => {
    // Only the date is faked. It stands still, so `expiresAt` can be compared to the millisecond
    // below, while real timers keep running for the navigation.
    vi.useFakeTimers({ toFake: ['Date'] })
    // Registered before the first expectation, so the real clock returns even if one of them
    // fails.
    onTestFinished(() => {
      vi.useRealTimers()
    })
    // The address is on the app's own origin. It opens in the web view for live rooms, not in the
    // general one, and the path after `#` isn't opened as a page of the app.
    const url = `${location.origin}/live-web/#/pages/live/detail?liveId=8`
    await followLink(url)
    expect(topPage.value?.path).toBe(LIVE_WEB_VIEW)
    expect(topPage.value?.query).toEqual({ url })

    const authorization = storage.get('authorizedLivePaymentWebview')
    expect(authorization).toMatchObject({ url, expiresAt: Date.now() + 60_000 })
  })
})

describe('openQuickLink with a link to a mini program', () => {
  // Contains both a mini program and a web address, so each test can take away or break one and
  // see what the app falls back to.
  const QUICK_LINK = {
    type: '3', // A mini program.
    miniProgramAppId: 'wx1',
    miniProgramOriginalId: 'gh_1',
    miniProgramPagePath: 'pages/a?id=1',
    miniProgramEnvVersion: 'trial',
    targetProduct: 'vlmr_ai',
    url: 'https://ai.example/x?source_type=h5',
  }
  // Links to the product "vlmr_ai" say that the user comes from this app. An earlier `source_type` is replaced.
  const LAUNCHED_PROGRAM = {
    originalId: 'gh_1',
    path: 'pages/a?id=1&source_platform=vlmr&source_type=app',
    type: 2, // The trial version.
  }
  // `source_type=h5` gives way to `source_type=app`, so the parameter occurs once, not twice. The
  // web address gets the same two parameters as the path of the mini program.
  const WEB_ADDRESS = 'https://ai.example/x?source_platform=vlmr&source_type=app'

  /** Simulates a phone. `getLaunchedPrograms` returns the mini programs that the phone was asked to open. */
  function stubPhone({ isWechatInstalled = true, canLaunchPrograms = true } = {}) {
    const launchMiniProgram = canLaunchPrograms ? undefined : new Error('failed')
    const { getArguments } = stubNativeBridge({ results: { isInstalled: isWechatInstalled, launchMiniProgram } })
    return { getLaunchedPrograms: () => getArguments('launchMiniProgram') }
  }

  // The page alone doesn't show which website it loads, because the address reaches it through the
  // storage. Both have to be checked.
  function expectWebViewToBeOpen() {
    expect(topPage.value?.path).toBe(WEB_VIEW)
    expect(storage.get(WEB_ADDRESS_KEY)).toBe(WEB_ADDRESS)
  }

  test('the mini program opens', async () => {
    const { getLaunchedPrograms } = stubPhone()
    await openQuickLink(QUICK_LINK)
    expect(getLaunchedPrograms()).toEqual([LAUNCHED_PROGRAM])
    // The web address in the link is only a fallback, so no page may open once the mini program
    // has been launched.
    expect(topPage.value?.path).toBe(FIRST_PAGE)
    expect(feedback.toast).toBeUndefined()
  })

  test('the web address opens if WeChat fails to open the mini program', async () => {
    const { getLaunchedPrograms } = stubPhone({ canLaunchPrograms: false })
    await openQuickLink(QUICK_LINK)
    // The app did try the mini program, with the same arguments as in the successful case, before
    // it turned to the web address.
    expect(getLaunchedPrograms()).toEqual([LAUNCHED_PROGRAM])
    expectWebViewToBeOpen()
    expect(feedback.toast).toBeUndefined()
  })

  test('if WeChat is missing, the web address opens, and a message says why', async () => {
    const { getLaunchedPrograms } = stubPhone({ isWechatInstalled: false })
    await openQuickLink(QUICK_LINK)
    // Unlike after a failed launch, the phone isn't even asked here.
    expect(getLaunchedPrograms()).toEqual([])
    expectWebViewToBeOpen()
    expect(feedback.toast?.text).toBe('请先安装微信')
  })

  test('the web address opens if the mini program has no original id', async () => {
    const { getLaunchedPrograms } = stubPhone()
    // `miniProgramAppId` is still set, so this also shows that the app id alone isn't enough to
    // launch the program.
    await openQuickLink({ ...QUICK_LINK, miniProgramOriginalId: '' })
    expect(getLaunchedPrograms()).toEqual([])
    expectWebViewToBeOpen()
    expect(feedback.toast).toBeUndefined()
  })

  test('the user sees a message if there is neither a mini program nor a web address', async () => {
    const { getLaunchedPrograms } = stubPhone()
    // With both targets gone, nothing is left to open, and the toast is the only reaction the user
    // gets.
    await openQuickLink({ ...QUICK_LINK, miniProgramOriginalId: '', url: '' })
    expect(getLaunchedPrograms()).toEqual([])
    expect(topPage.value?.path).toBe(FIRST_PAGE)
    expect(feedback.toast?.text).toBe('暂无可跳转地址')
  })
})
