/** The page that opens when a user follows a link to a live room. It leads into the room. */

import { beforeEach, expect, test, vi } from 'vitest'
import { useLiveEntry } from '@/features/live/entry/useLiveEntry'
import { back, getOpenPages, topPage, type Query } from '@/navigation'
import { storage } from '@/platform/storage'
import { isLoggedIn, startSession } from '@/store/session'
import { fakeFetch, success, type FakeResponse } from '../support/fakeFetch'
import { runInPage } from '../support/runInPage'

const ENTRY_PAGE = 'pages/live/entry'
const ROOM_PAGE = 'pages/live/webview/LiveWebview'
const LOGIN_PAGE = 'pages/profile/login/Login'

beforeEach(() => localStorage.clear())

/**
 * Opens the page with the query of a link. `runInPage` logs the user in, and the live service assigns a domain.
 * `responses` contains the answers to the request for a ticket and to the check of the login.
 */
async function openLink(
  query: Query,
  responses: Partial<Record<'entry-ticket' | 'liveValidateSession', FakeResponse>> = {},
) {
  const assignedDomain = success({ selectedDomain: 'https://room.example/', traceId: 'T' })
  const requests = fakeFetch({ 'domain-dispatch': assignedDomain, ...responses })
  const entry = await runInPage(useLiveEntry, { path: ENTRY_PAGE, query })
  await entry.start()
  return { ...entry, requestNames: requests.map(({ name }) => name) }
}

/** What the live web app gets unless the link says something else. */
const DEFAULT_PARAMS = {
  source: 'velmora',
  sourceType: 'A', // The Android app.
  watchClient: '3', // This app.
  traceId: 'T',
}

const toSortedEntries = (params: URLSearchParams) => [...params].sort()

/** Expects that the page of the live web app is open with `DEFAULT_PARAMS` and `params`, and may load that address. */
function expectLiveWebAppOpened(params: Record<string, string>) {
  expect(topPage.value!.path).toBe(ROOM_PAGE)
  const url = String(topPage.value!.query.url)
  const [page, search] = url.split('?')
  expect(page).toBe('https://room.example/#/pages/live/entry/index')
  const expectedParams = new URLSearchParams({ ...DEFAULT_PARAMS, ...params })
  expect(toSortedEntries(new URLSearchParams(search))).toEqual(toSortedEntries(expectedParams))
  expect(storage.get('authorizedLivePaymentWebview')).toMatchObject({ url })
}

// Links can use other names for most parameters, such as `roomId` for `liveId`, and other spellings of their values.
// None of these links needs a ticket, because each of them says what to open.
test.each<{ title: string; query: Query; params: Record<string, string> }>([
  {
    title: 'only a blank id of a room counts as missing, and not 0',
    query: { roomId: '0' },
    params: { liveId: '0' },
  },
  {
    // `X` is the mini program, but the user is in the app. There is no watch client 5.
    title: 'values that are impossible in the app are replaced',
    query: { liveId: '8', client: 'X', watchClient: '5' },
    params: { liveId: '8' },
  },
  {
    title: 'a link from the iOS app keeps its source type and its watch client',
    query: { liveId: '8', client: 'iPhone', watch_client: '2' },
    params: { liveId: '8', sourceType: 'I', watchClient: '2' },
  },
  {
    title: 'special characters are encoded',
    query: { liveId: '8', shareBy: 'a&b' },
    params: { liveId: '8', shareUserId: 'a&b' },
  },
  {
    title: 'a link to the list of rooms opens the list, even if it also contains the id of a room',
    query: { liveId: '8', mode: 'LIST' },
    params: { entryTarget: 'list' },
  },
  {
    title: 'an invitation is passed on with its code and its ticket',
    query: { target: 'Whitelist-Confirm', assignment_code: 'N', notice_ticket: 'K' },
    params: { entryTarget: 'whitelistConfirm', noticeCode: 'N', noticeTicket: 'K' },
  },
])('$title', async ({ query, params }) => {
  const { requestNames } = await openLink(query)
  // A link counts as shared unless it says something else.
  expectLiveWebAppOpened({ scene: 'share', ...params })
  expect(requestNames).toEqual(['domain-dispatch'])
})

test('a link without a room opens the room that comes with the ticket', async () => {
  // The live service may send the ticket without the usual `{ code, data }` around it, and has two names for a field.
  const ticket = { entryTicket: 'once', live_id: 9 }
  const { requestNames } = await openLink({ shareCode: 'S' }, { 'entry-ticket': ticket })
  // The scene and the share code are missing here, because the request for the ticket has already contained them.
  expectLiveWebAppOpened({ liveId: '9', velmoraAuthCode: 'once' })
  expect(requestNames).toEqual(['domain-dispatch', 'entry-ticket'])
})

test.each([
  {
    reason: 'no room is on the air',
    ticketResponse: { code: 1, msg: '当前暂无可进入直播' },
    panel: { title: '暂无可进入直播', desc: '当前暂无可进入直播' },
  },
  {
    reason: 'the live service has an error',
    ticketResponse: 500, // Without a message, so the app can only show the status.
    panel: { title: '直播凭证生成失败', desc: 'live entry ticket http 500' },
  },
  {
    reason: 'there is no network',
    ticketResponse: 'offline' as const,
    panel: { title: '直播凭证生成失败', desc: '请稍后重试或联系客服。' },
  },
])('the page shows the reason and a retry button if $reason', async ({ ticketResponse, panel }) => {
  const entry = await openLink({}, { 'entry-ticket': ticketResponse })
  expect(entry.panel.value).toEqual(panel)
  expect(entry.showRetry.value).toBe(true)
})

/** With this scene, the server has to confirm that the user is still logged in before they can re-enter the room. */
const REENTRY_QUERY = { liveId: '9', scene: 'REAUTH' }

test('a re-entry with a valid login opens the room', async () => {
  // A success normally has the number 0 as its code. Here, only the id of the user shows that the login is valid.
  await openLink(REENTRY_QUERY, { liveValidateSession: { code: '0', data: { userId: 1 } } })
  expect(topPage.value!.path).toBe(ROOM_PAGE)
  expect(isLoggedIn()).toBe(true)
})

test.each([
  { rejection: 'the code 403', response: { code: 403 } },
  { rejection: 'the HTTP status 401', response: 401 },
])('a re-entry opens the login page if the server rejects the login with $rejection', async ({ response }) => {
  await openLink(REENTRY_QUERY, { liveValidateSession: response })
  expect(topPage.value!.path).toBe(LOGIN_PAGE)
  expect(isLoggedIn()).toBe(false)
  const pageBelowLogin = getOpenPages().at(-2)
  expect(pageBelowLogin?.query.liveId).toBe('9')
})

test('a user who logs in again while the old login is checked enters the room', async () => {
  const responses: Record<string, FakeResponse> = {
    'domain-dispatch': success({ selectedDomain: 'https://room.example/' }),
    liveValidateSession: 401,
  }
  fakeFetch(responses)
  const { start } = await runInPage(useLiveEntry, { path: ENTRY_PAGE, query: REENTRY_QUERY })
  const whenFinished = start() // The old login has been sent to the server, which rejects it.
  responses.liveValidateSession = success({})
  startSession({ token: 'new', userinfo: { userId: 1 } })
  await whenFinished
  expect(topPage.value!.path).toBe(ROOM_PAGE)
  expect(isLoggedIn()).toBe(true)
})

test('after the login, the page says that the room is being prepared', async () => {
  const { panel } = await openLink(REENTRY_QUERY, { liveValidateSession: 401 })
  expect(panel.value.title).toBe('请先登录')
  startSession({ token: 'new', userinfo: { userId: 1 } })
  await back()
  expect(panel.value.title).toBe('正在准备直播入口')
})

test('a user who cancels the login for a room that a link has opened is taken to the home tab', async () => {
  await openLink(REENTRY_QUERY, { liveValidateSession: 401 })
  await back()
  await vi.waitFor(() => expect(topPage.value!.path).toBe('pages/index/Index'))
})

test.each([500, 'offline' as const])(
  'a re-entry stays on the entry page if the login cannot be checked (%s)',
  async (response) => {
    await openLink(REENTRY_QUERY, { liveValidateSession: response })
    expect(topPage.value!.path).toBe(ENTRY_PAGE)
    expect(isLoggedIn()).toBe(true)
  },
)
