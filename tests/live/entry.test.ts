import { beforeEach, expect, test } from 'vitest'
import { useLiveEntry } from '@/features/live/entry/useLiveEntry'
import { back, getOpenPages, topPage, type Query } from '@/navigation'
import { storage } from '@/platform/storage'
import { isLoggedIn, startSession } from '@/store/session'
import { runInPage } from '../support/runInPage'
import { fakeFetch, success, type FakeResponse } from './fakeFetch'

/** The page that leads from a link into a live room. */

const ENTRY_PAGE = 'pages/live/entry'
const ROOM_PAGE = 'pages/live/webview/LiveWebview'
const LOGIN_PAGE = 'pages/profile/login/Login'

beforeEach(() => localStorage.clear())

interface Responses {
  ticket?: FakeResponse
  Validate?: FakeResponse
}

/** Opens the page with the query of a link. The live service assigns a domain, and otherwise gives these responses. */
async function openLink(query: Query, responses: Responses = {}) {
  const assignment = success({ selectedDomain: 'https://room.example/', traceId: 'T' })
  const requests = fakeFetch({ dispatch: assignment, ...responses })
  const entry = await runInPage(useLiveEntry, { path: ENTRY_PAGE, query })
  await entry.start()
  return { ...entry, requestNames: requests.map(({ name }) => name), roomUrl: topPage.value!.query.url }
}

test.each<{ link: string; query: Query; params: string }>([
  {
    link: 'with the id of a room',
    query: { roomId: '0', client: 'X', watchClient: '5' },
    params: 'liveId=0&source=velmora&sourceType=A&watchClient=3&traceId=T&scene=share',
  },
  {
    link: 'to the list of rooms',
    query: { liveId: '8', mode: 'LIST', client: 'iPhone', watch_client: '2', shareBy: 'a&b' },
    params: 'source=velmora&sourceType=I&watchClient=2&traceId=T&scene=share&shareUserId=a%26b&entryTarget=list',
  },
  {
    link: 'with an invitation',
    query: { target: 'Whitelist-Confirm', assignment_code: 'N', notice_ticket: 'K' },
    params:
      'source=velmora&sourceType=A&watchClient=3&traceId=T&scene=share&entryTarget=whitelistConfirm&noticeCode=N&noticeTicket=K',
  },
])('a link $link opens the live web app without a ticket', async ({ query, params }) => {
  const { roomUrl, requestNames } = await openLink(query)
  expect(roomUrl).toBe(`https://room.example/#/pages/live/entry/index?${params}`)
  expect(storage.get('authorizedLivePaymentWebview')).toMatchObject({ url: roomUrl })
  expect(requestNames).toEqual(['dispatch'])
})

test('a link that names no room opens the room that the ticket names', async () => {
  const { roomUrl, requestNames } = await openLink({ shareCode: 'S' }, { ticket: { entryTicket: 'once', live_id: 9 } })
  const params = 'liveId=9&velmoraAuthCode=once&source=velmora&sourceType=A&watchClient=3&traceId=T'
  expect(roomUrl).toBe(`https://room.example/#/pages/live/entry/index?${params}`)
  expect(storage.get('authorizedLivePaymentWebview')).toMatchObject({ url: roomUrl })
  expect(requestNames).toEqual(['dispatch', 'ticket'])
})

test.each([
  {
    reason: 'no room is on the air',
    ticket: { code: 1, msg: '当前暂无可进入直播' },
    panel: { title: '暂无可进入直播', desc: '当前暂无可进入直播' },
  },
  {
    reason: 'the live service has an error',
    ticket: 500,
    panel: { title: '直播凭证生成失败', desc: 'live entry ticket http 500' },
  },
  {
    reason: 'there is no network',
    ticket: 'offline' as const,
    panel: { title: '直播凭证生成失败', desc: '请稍后重试或联系客服。' },
  },
])('the page shows the reason and a retry button if $reason', async ({ ticket, panel }) => {
  const entry = await openLink({}, { ticket })
  expect(entry.panel.value).toEqual(panel)
  expect(entry.showRetry.value).toBe(true)
})

const REENTRY_QUERY = { liveId: '9', scene: 'REAUTH' }

test('a re-entry with a valid login opens the room', async () => {
  await openLink(REENTRY_QUERY, { Validate: { code: '0', data: { userId: 1 } } })
  expect(topPage.value!.path).toBe(ROOM_PAGE)
  expect(isLoggedIn()).toBe(true)
})

test.each([{ code: 403 }, 401])('a re-entry whose login is rejected with %j opens the login', async (response) => {
  await openLink(REENTRY_QUERY, { Validate: response })
  expect(topPage.value!.path).toBe(LOGIN_PAGE)
  expect(isLoggedIn()).toBe(false)
  const pageBelowLogin = getOpenPages().at(-2)
  expect(pageBelowLogin?.query.liveId).toBe('9')
})

test('after the login, the page says that the room is being prepared', async () => {
  const { panel } = await openLink(REENTRY_QUERY, { Validate: 401 })
  expect(panel.value.title).toBe('请先登录')
  startSession({ token: 'new', userinfo: { userId: 1 } })
  await back()
  expect(panel.value.title).toBe('正在准备直播入口')
})

test.each([500, 'offline' as const])('a re-entry whose login cannot be checked (%s) stays', async (response) => {
  await openLink(REENTRY_QUERY, { Validate: response })
  expect(topPage.value!.path).toBe(ENTRY_PAGE)
  expect(isLoggedIn()).toBe(true)
})
