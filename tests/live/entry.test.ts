import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { config } from '@/config'
import {
  getOrCreateLiveGuestId,
  isLiveEntryGuestAllowed,
  markLiveEntryWechatGuestFallback,
  shouldFallbackToLiveGuestOnInvalidToken,
  shouldRedirectGuestEntryToLogin,
  shouldUseLiveEntryWechatGuestFallback,
} from '@/features/live/entry/guests'
import { buildEntryState } from '@/features/live/entry/liveEntry'
import { useLiveEntry } from '@/features/live/entry/useLiveEntry'
import { getOpenPages, topPage, type Query } from '@/navigation'
import { storage } from '@/platform/storage'
import { isLoggedIn } from '@/store/session'
import { runInPage } from '../support/runInPage'
import { fakeService, ok, type Said } from './service'

const DISPATCHED = ok({ selectedDomain: 'https://room.example/', traceId: 'T' })

beforeEach(() => localStorage.clear())
afterEach(() => vi.useRealTimers())

async function enter(query: Query, answers: Record<string, Said> = {}) {
  const asked = fakeService({ dispatch: DISPATCHED, ...answers })
  const entry = await runInPage(useLiveEntry, { path: 'pages/live/entry', query })
  await entry.start()
  return { ...entry, asked, url: topPage.value!.query.url }
}

test.each<[Query, string]>([
  [
    { roomId: '0', client: 'X', watchClient: '5' },
    'liveId=0&source=velmora&sourceType=A&watchClient=3&traceId=T&scene=share',
  ],
  [
    { liveId: '8', mode: 'LIST', client: 'iPhone', watch_client: '2', shareBy: 'a&b' },
    'source=velmora&sourceType=I&watchClient=2&traceId=T&scene=share&shareUserId=a%26b&entryTarget=list',
  ],
  [
    { target: 'Whitelist-Confirm', assignment_code: 'N', notice_ticket: 'K' },
    'source=velmora&sourceType=A&watchClient=3&traceId=T&scene=share&entryTarget=whitelistConfirm&noticeCode=N&noticeTicket=K',
  ],
  [{ shareCode: 'S' }, 'liveId=9&velmoraAuthCode=once&source=velmora&sourceType=A&watchClient=3&traceId=T'],
])('the link %o opens the room with %s', async (query, expected) => {
  const { url, asked } = await enter(query, { ticket: { entryTicket: 'once', live_id: 9 } })
  expect(url).toBe(`https://room.example/#/pages/live/entry/index?${expected}`)
  expect(storage.get('authorizedLivePaymentWebview')).toMatchObject({ url })
  expect(asked.map(({ name }) => name)).toEqual(expected.includes('once') ? ['dispatch', 'ticket'] : ['dispatch'])
})

test.each<[Said, string, string]>([
  [{ code: 1, msg: '当前暂无可进入直播' }, '暂无可进入直播', '当前暂无可进入直播'],
  [500, '直播凭证生成失败', 'live entry ticket http 500'],
  ['offline', '直播凭证生成失败', '请稍后重试或联系客服。'],
])('a ticket answered with %o says %s', async (ticket, title, desc) => {
  const { panel, showRetry } = await enter({}, { ticket })
  expect([panel.value, showRetry.value]).toEqual([{ title, desc }, true])
})

test.each<[Said, string, boolean]>([
  [{ code: '0', data: { userId: 1 } }, 'pages/live/webview/LiveWebview', true],
  [{ code: 403 }, 'pages/profile/login/Login', false],
  [401, 'pages/profile/login/Login', false],
  [500, 'pages/live/entry', true],
  ['offline', 'pages/live/entry', true],
])('a re-entry whose check is answered with %o ends on %s', async (Validate, path, stays) => {
  await enter({ liveId: '9', scene: 'REAUTH' }, { Validate })
  expect([topPage.value!.path, isLoggedIn()]).toEqual([path, stays])
  // The entry waits below the login, with its query.
  if (!stays) expect(getOpenPages().at(-2)?.query.liveId).toBe('9')
})

describe('the domain', () => {
  const domain = async (answers: Record<string, Said>, options = {}) => {
    fakeService(answers)
    return (await buildEntryState(options, '')).liveDomain
  }

  test('falls back to the published one, then to the remembered one while it lasts, then to ours', async () => {
    vi.useFakeTimers({ toFake: ['Date'] })
    expect(await domain({ dispatch: { code: 500, selectedDomain: 'https://a.example' } })).toBe('https://a.example')
    const published = ok({ publishedDomain: '', fallbackDomains: [' ', 'https://b.example//'], ttl: 10 })
    expect(await domain({ dispatch: 500, config: published })).toBe('https://b.example')
    vi.advanceTimersByTime(59_999)
    expect(await domain({ config: { code: 1 } })).toBe('https://b.example')
    vi.advanceTimersByTime(1)
    expect(await domain({})).toBe(config.liveDomain)
    expect(storage.get('liveDomainConfigCache')).toBeUndefined()
  })

  test('of an entry from WeChat has to be assigned', async () => {
    await expect(domain({ config: ok({}) }, { sourceType: 'c' })).rejects.toThrow('微信安全域名未配置或不可用')
  })
})

describe('guests', () => {
  test.each<[Query, boolean, boolean]>([
    [{ sourceType: 'app', liveId: '9' }, true, false],
    [{ sourceType: 'app', target: 'list' }, false, false],
    [{ target: 'list' }, true, true],
    [{ liveId: ' ' }, false, false],
  ])('%o allowed: %s, also after a login that has run out: %s', (options, allowed, fallsBack) => {
    expect(isLiveEntryGuestAllowed(options)).toBe(allowed)
    expect(shouldFallbackToLiveGuestOnInvalidToken(options)).toBe(fallsBack)
  })

  test.each([
    ['请先完成登录授权', true],
    [new Error('游客不能观看，登录后再试'), true],
    [{ msg: '需要登录' }, true],
    [new Error('游客人数已满'), false],
    [undefined, false],
  ])('the refusal %o leads to the login: %s', (error, leads) => {
    expect(shouldRedirectGuestEntryToLogin(error)).toBe(leads)
  })

  test('a guest keeps their id, unless it is blank', () => {
    storage.set('liveGuestId', ' ')
    const id = getOrCreateLiveGuestId()
    expect(id).toMatch(/^guest_[0-9a-z]+_[0-9a-z]{1,8}$/)
    expect(getOrCreateLiveGuestId()).toBe(id)
  })

  test.each([
    ['https://a.example/x#/pages/live/entry?roomId=9', 299_999, true, true],
    ['/#/pages/live/entry?liveId=8', 0, false, true],
    ['pages/live/entry?liveId=9', 300_000, false, false],
    ['pages/live/entry?bindPhone=Required', 0, false, false],
    ['pages/live/replay', 0, false, false],
  ])('the mark %s after %i ms applies: %s, stays: %s', (route, ms, applies, stays) => {
    vi.useFakeTimers({ toFake: ['Date'] })
    markLiveEntryWechatGuestFallback(route)
    vi.advanceTimersByTime(ms)
    expect(shouldUseLiveEntryWechatGuestFallback({ liveId: '9' })).toBe(applies)
    expect(storage.get('liveWechatGuestFallback') !== undefined).toBe(stays)
  })
})
