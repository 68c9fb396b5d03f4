import { beforeEach, describe, expect, test, vi } from 'vitest'
import { buildConfig } from '@/config'
import { relaunch, topPage } from '@/navigation'
import { feedback } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { goLinkUrl, openQuickLink } from '@/services/links'
import { isConfiguredLiveWebviewUrl } from '@/services/live/address'
import { appendVlmrSourceAttribution } from '@/utils/vlmrAi'

const SHOP = 'pages/grow/shopWebView/ShopWebView'
const LIVE = 'pages/live/webview/LiveWebview'
const where = () => ({ path: topPage.value?.path, query: topPage.value?.query })

beforeEach(async () => {
  localStorage.clear()
  feedback.toast = undefined
  await relaunch('pages/agreement/agreement')
})

describe('links', () => {
  test.each([
    ['/pages/index/Index', 'pages/index/Index', {}],
    [
      '/pages/home/courseDetail/CourseDetail?id=1&from=https://a.example/x',
      'pages/home/courseDetail/CourseDetail',
      { id: '1', from: 'https://a.example/x' },
    ],
    ['pages/home/live/Live?id=3', 'pages/home/wxLive/WxLive', { id: '3' }],
    ['javascript:alert(1)', 'pages/agreement/agreement', {}],
  ])('%s stays in the app', async (link, path, query) => {
    await goLinkUrl(link)
    expect(where()).toEqual({ path, query })
    expect(storage.get('shopLinkUrl')).toBeUndefined()
  })

  test('a web address opens in the web view', async () => {
    await goLinkUrl(' HTTPS://a.example/x?to=/pages/index/Index ')
    expect([where().path, storage.get('shopLinkUrl')]).toEqual([SHOP, 'HTTPS://a.example/x?to=/pages/index/Index'])
  })

  test('a live room opens with a permission for one minute', async () => {
    const url = `${location.origin}/live-web/#/pages/live/detail?liveId=8`
    await goLinkUrl(url)
    expect(where()).toEqual({ path: LIVE, query: { url } })
    const allowed = storage.get<{ url: string; expiresAt: number }>('authorizedLivePaymentWebview')!
    expect(allowed.url).toBe(url)
    expect(Math.abs(allowed.expiresAt - Date.now() - 60_000)).toBeLessThan(1000)
  })

  test.each([
    ['https://LIVE.example/#/pages/live/entry', true],
    ['https://live.example/room?a=1#/pages/live/detail/index?liveId=1', true],
    ['https://live.example/#/pages/live/details', false],
    ['https://live.example/pages/live/detail', false],
    ['http://live.example/#/pages/live/detail', false],
    ['https://live.example@evil.example/#/pages/live/detail', false],
    ['https://live.example.evil.example/#/pages/live/detail', false],
  ])('%s belongs to the live web app: %s', (link, expected) => {
    expect(isConfiguredLiveWebviewUrl(link, ' https://live.example/ ')).toBe(expected)
  })
})

describe('quick links', () => {
  const program = {
    type: '3',
    miniProgramAppId: 'wx1',
    miniProgramOriginalId: 'gh_1',
    miniProgramPagePath: 'pages/a?id=1',
    miniProgramEnvVersion: 'trial',
    targetProduct: 'vlmr_ai',
    url: 'https://ai.example/x?source_type=h5',
  }
  const marked = 'https://ai.example/x?source_platform=vlmr&source_type=app'

  test.each([
    ['opens in WeChat', program, true, true, undefined, undefined],
    ['falls back to its link when WeChat cannot open it', program, true, false, marked, undefined],
    ['falls back to its link without WeChat', program, false, true, marked, '请先安装微信'],
    [
      'falls back to its link without an original id',
      { ...program, miniProgramOriginalId: '' },
      true,
      true,
      marked,
      undefined,
    ],
    [
      'says when there is no link either',
      { ...program, miniProgramOriginalId: '', url: '' },
      true,
      true,
      undefined,
      '暂无可跳转地址',
    ],
  ])('a mini program %s', async (_, entry, installed, opens, link, words) => {
    const call = vi.fn(async (name: string, _fields: unknown) =>
      name === 'isInstalled' ? installed : opens || Promise.reject(new Error('failed')),
    )
    vi.stubGlobal('velmoraBridge', { os: 'android', call })
    await openQuickLink(entry)
    const launches = call.mock.calls.filter(([name]) => name === 'launchMiniProgram').map(([, fields]) => fields)
    expect(launches).toEqual(
      installed && entry.miniProgramOriginalId
        ? [{ originalId: 'gh_1', path: 'pages/a?id=1&source_platform=vlmr&source_type=app', type: 2 }]
        : [],
    )
    expect([storage.get('shopLinkUrl'), feedback.toast?.text]).toEqual([link, words])
  })

  test('a path follows a site of the settings, with or without a "/" at its end; a whole address keeps it', () => {
    const settings = { VITE_URL: 'https://site.example/', VITE_OSS_UPLOAD: 'https://store.example/upload/' }
    const { iosAppLinks, ossUpload } = buildConfig('prod', settings, 'https://app.example')
    expect(iosAppLinks).toBe('https://site.example/pages/appDown/AppDown')
    expect(ossUpload).toBe('https://store.example/upload/')
  })

  test('the AI product is known by the settings of the build', () => {
    const { vlmrAi } = buildConfig('prod', { VITE_AI_WEB_HOST: 'ai.example' }, 'https://app.example')
    expect(appendVlmrSourceAttribution('https://ai.example/x', 'app', 'https://ai.example/x', vlmrAi)).toBe(
      'https://ai.example/x?source_platform=vlmr&source_type=app',
    )
    expect(appendVlmrSourceAttribution('/pages/a', 'app', { url: '/pages/a' }, vlmrAi)).toBe('/pages/a')
  })
})
