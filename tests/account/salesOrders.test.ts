/** Tests how the app opens the website on which parent coaches see their orders: its URL, and the ticket in it. */

import { expect, test, vi } from 'vitest'
import {
  buildParentCoachSalesOrderUrl,
  isAllowedParentCoachSalesOrderUrl,
  requestParentCoachSalesOrderTicket,
} from '@/features/account/salesOrders'

const WEBSITE = 'https://coach.example'
/**
 * `%2F` is the encoded slash of the ticket 'a/b'. The ticket stands behind the '#', so
 * `URL.search` would not contain it.
 */
const VALID_URL = `${WEBSITE}/#/pages/sales-order/index?ticket=a%2Fb`

test('the URL of the website contains the encoded ticket, without surplus slashes and spaces', () => {
  // Both slashes at the end of the domain and the spaces around the ticket have to go, while the
  // slash inside the ticket stays and is encoded.
  expect(buildParentCoachSalesOrderUrl(`${WEBSITE}//`, ' a/b ')).toBe(VALID_URL)
})

test('the app builds no URL for a domain without a protocol', () => {
  expect(buildParentCoachSalesOrderUrl('coach.example', 'a')).toBe('')
})

// The rejected URLs differ from the valid one in a single place, so a failure points to the rule
// that broke. `replace` changes the first match only, which for 'coach' and 'example' is in the
// domain.
test.each([
  { title: 'the URL of the website is allowed', url: VALID_URL, expected: true },
  { title: 'a URL with a phone number is not allowed', url: `${VALID_URL}&mobile=1`, expected: false },
  { title: 'a URL with a login token is not allowed', url: `${VALID_URL}&velmoraToken=t`, expected: false },
  { title: 'a domain in another case is not allowed', url: VALID_URL.replace('coach', 'Coach'), expected: false },
  {
    title: 'a domain that only starts like that of the website is not allowed',
    url: VALID_URL.replace('example', 'example.evil'),
    expected: false,
  },
  { title: 'another page of the website is not allowed', url: VALID_URL.replace('index', 'other'), expected: false },
])('$title', ({ url, expected }) => {
  expect(isAllowedParentCoachSalesOrderUrl(url, WEBSITE)).toBe(expected)
})

/**
 * Calls the global `fetch`, so a test has to stub that before it calls this.
 */
const requestTicket = () =>
  requestParentCoachSalesOrderTicket({ apiBase: 'https://live.example', velmoraToken: 't', sourceType: 'A' })

test.each([
  {
    title: 'in the field "data"',
    body: '{"code":200,"data":{"ticket":"a","expiresIn":60}}',
    expected: { ticket: 'a', expiresIn: 60 },
  },
  {
    title: 'at the top level of the response, as a number and without a lifetime',
    body: '{"ticket":7}',
    expected: { ticket: '7', expiresIn: 0 },
  },
])('the app accepts a ticket $title', async ({ body, expected }) => {
  // The declared parameters give `mock.calls` its types, so that the URL and the body can be read
  // from it below.
  const fetchMock = vi.fn(async (_url: string, _request: { body: string }) => new Response(body))
  vi.stubGlobal('fetch', fetchMock)
  expect(await requestTicket()).toEqual(expected)
  const [url, request] = fetchMock.mock.calls[0]
  expect(url).toBe('https://live.example/api/v1/app/parent-coach/session/velmora-ticket')
  expect(JSON.parse(request.body)).toEqual({ velmoraToken: 't', sourceType: 'A' })
})

// A failure can hide behind status 200, as the first row shows. The server's own message wins and
// is trimmed, even if a ticket comes with status 403. Without a message, the text depends on the
// status: an unreadable body with 200 means an invalid ticket, and 500 a failed login.
test.each([
  { status: 200, body: '{"code":500,"msg":"稍后再来"}', expected: '稍后再来' },
  { status: 200, body: '<html>', expected: '订单线索登录票据无效' },
  { status: 403, body: '{"message":" 不是教练 ","ticket":"a"}', expected: '不是教练' },
  { status: 500, body: 'null', expected: '订单线索静默登录失败' },
])('for the response $status $body, the user reads "$expected"', async ({ status, body, expected }) => {
  vi.stubGlobal('fetch', async () => new Response(body, { status }))
  await expect(requestTicket()).rejects.toMatchObject({ message: expected })
})

test('without a network, the user is asked to try again later', async () => {
  // The text of the `TypeError` must not reach the user.
  vi.stubGlobal('fetch', () => Promise.reject(new TypeError('no network')))
  await expect(requestTicket()).rejects.toMatchObject({ message: '订单线索静默登录失败，请稍后重试' })
})
