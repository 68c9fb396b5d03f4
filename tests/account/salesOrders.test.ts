import { expect, test, vi } from 'vitest'
import {
  buildParentCoachSalesOrderUrl,
  isAllowedParentCoachSalesOrderUrl,
  requestParentCoachSalesOrderTicket,
} from '@/features/account/salesOrders'

const WEBSITE = 'https://coach.example'
const VALID_URL = `${WEBSITE}/#/pages/sales-order/index?ticket=a%2Fb`

test('the address of the website contains the encoded ticket', () => {
  expect(buildParentCoachSalesOrderUrl(`${WEBSITE}//`, ' a/b ')).toBe(VALID_URL)
})

test('without a web address as the domain, there is no address', () => {
  expect(buildParentCoachSalesOrderUrl('coach.example', 'a')).toBe('')
})

test.each([
  { title: 'the address of the website is allowed', url: VALID_URL, expected: true },
  { title: 'the phone number must not be sent', url: `${VALID_URL}&mobile=1`, expected: false },
  { title: 'the login token must not be sent', url: `${VALID_URL}&velmoraToken=t`, expected: false },
  { title: 'the domain is case-sensitive', url: VALID_URL.replace('coach', 'Coach'), expected: false },
  {
    title: 'a longer domain is another website',
    url: VALID_URL.replace('example', 'example.evil'),
    expected: false,
  },
  { title: 'other pages are not allowed', url: VALID_URL.replace('index', 'other'), expected: false },
])('$title', ({ url, expected }) => {
  expect(isAllowedParentCoachSalesOrderUrl(url, WEBSITE)).toBe(expected)
})

const requestTicket = () =>
  requestParentCoachSalesOrderTicket({ apiBase: 'https://live.example', velmoraToken: 't', sourceType: 'A' })

test.each([
  {
    title: 'in an envelope',
    body: '{"code":200,"data":{"ticket":"a","expiresIn":60}}',
    expected: { ticket: 'a', expiresIn: 60 },
  },
  { title: 'without an envelope', body: '{"ticket":7}', expected: { ticket: '7', expiresIn: 0 } },
])('the app accepts a ticket $title', async ({ body, expected }) => {
  vi.stubGlobal('fetch', async () => new Response(body))
  expect(await requestTicket()).toEqual(expected)
})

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
  vi.stubGlobal('fetch', () => Promise.reject(new TypeError('no network')))
  await expect(requestTicket()).rejects.toMatchObject({ message: '订单线索静默登录失败，请稍后重试' })
})
