import { beforeEach, expect, test, vi } from 'vitest'
import { payForRoom, shareLiveRoom } from '@/features/live/room/requests'
import { payWithWechat } from '@/platform/payment'
import { fakeFetch, success, type FakeResponse } from './fakeFetch'
import { orderInfo, session } from './paymentRequest'

vi.mock('@/platform/payment')

beforeEach(() => void vi.mocked(payWithWechat).mockReset())

test.each<{ problem: string; payload: object; response?: FakeResponse; message: string }>([
  {
    problem: 'the session is incomplete',
    payload: { session: { orderNo: '1' } },
    message: '直播支付会话缺失：accessToken,paymentNo',
  },
  {
    problem: 'the order is incomplete',
    payload: { session, orderInfo: { ...orderInfo, appid: '', sign: {} } },
    message: '微信 App 支付参数缺失：appid,sign',
  },
  {
    problem: 'the live service says that the session is not valid',
    payload: { session, orderInfo },
    response: success({ valid: false }),
    message: '直播支付会话已失效，请重新发起支付',
  },
  {
    problem: 'the live service rejects the request',
    payload: { session, orderInfo },
    response: 401,
    message: '直播支付会话已失效，请重新发起支付',
  },
  {
    problem: 'there is no network',
    payload: { session, orderInfo },
    response: 'offline',
    message: '直播支付会话校验失败，请稍后重试',
  },
])('a payment does not reach WeChat if $problem', async ({ payload, response = 'offline', message }) => {
  fakeFetch({ 'bridge-session': response })
  expect(await payForRoom(payload, () => true)).toEqual({ ok: false, message })
  expect(payWithWechat).not.toHaveBeenCalled()
})

test.each([
  ['a link without HTTPS', { link: 'http://a.example/' }, '直播分享链接无效'],
  ['a link with a user name', { link: 'https://me@a.example/' }, '直播分享链接无效'],
  ['a link with a token', { link: 'https://a.example/?Access-Token=1' }, '直播分享链接无效'],
  ['a link with a token behind "#"', { link: 'https://a.example/#/room?a=1&refresh_token=1' }, '直播分享链接无效'],
  ['a blank title', { title: ' ' }, '直播分享链接无效'],
  ['a picture with a token', { imgUrl: 'https://a.example/a.png?token=1' }, '直播分享封面无效'],
  ['a valid link, but no WeChat on the phone', {}, '请先安装微信'],
])('a room cannot share %s', async (_, change, message) => {
  window.phone!.setInstalled!('wechat', false)
  const response = await shareLiveRoom({ title: '直播', link: 'https://a.example/#/token', ...change })
  expect(response).toEqual({ ok: false, message })
})
