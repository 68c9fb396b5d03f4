import { beforeEach, describe, expect, test, vi } from 'vitest'
import { configureHttp, isRejection, POST, RequestError, unshownMessage } from '@/apis/http'
import { digest } from '@/apis/signature'
import { config } from '@/config'
import { feedback } from '@/platform/feedback'

const react = vi.fn()
const overheard = vi.fn()
let token = ''
const sent = () => new URLSearchParams(vi.mocked(fetch).mock.lastCall![1]!.body as string)
const answer = (body: unknown, status = 200) =>
  vi.stubGlobal(
    'fetch',
    vi.fn(async () => new Response(typeof body === 'string' ? body : JSON.stringify(body), { status })),
  )
const failure = async (call: Promise<unknown>) => {
  const error = await call.then(
    () => undefined,
    (reason: unknown) => reason,
  )
  expect(error).toBeInstanceOf(RequestError)
  return error as RequestError
}

beforeEach(() => {
  token = 'T'
  feedback.toast = undefined
  react.mockClear()
  overheard.mockClear()
  configureHttp({ getToken: () => token, onAppWideCode: react, onSilencedMessage: overheard })
})

describe('signing', () => {
  test('signs the sent texts in the plain order of their names, behind the token', async () => {
    answer({ code: 0, msg: '', data: 1 })
    await POST('/x', { b: 2, a: 'x', B: true, list: [1, 'z'], none: undefined })
    expect(sent().get('sign')).toBe(digest(`Ttruex21,z${config.salt}`))
    expect([...sent().keys()]).toEqual(['b', 'a', 'B', 'list', 'sign', 'postTime', 'token', 'sourceType'])
    expect(sent().get('postTime')).toMatch(/^\d{4}-\d\d-\d\d \d\d:\d\d:\d\d$/)
  })
  test('asks for a login code as somebody who is not logged in', async () => {
    answer({ code: 0, msg: '', data: null })
    await POST('/vlmr/study/v1.0/loginSendVerifyCode', { telephone: '1' })
    expect(sent().get('sign')).toBe(digest(`1${config.salt}`))
    expect(sent().has('token')).toBe(false)
  })
})

describe('answers', () => {
  test('a field that is null arrives as one that was left out; lists keep their places', async () => {
    answer({ code: 0, msg: '', data: { name: null, count: 0, rows: [{ id: 1, logo: null }, null] } })
    expect(await POST('/x')).toStrictEqual({ count: 0, rows: [{ id: 1 }, null] })
  })

  test.each([
    ['/x', { code: 0, msg: '', data: 5 }, {}, 5],
    ['/x', { code: '0', msg: '', data: 5 }, {}, 5],
    ['/y/sendFish', { code: 0, msg: '好', data: 5 }, {}, { code: 0, msg: '好', data: 5 }],
    ['/x', { code: 7, msg: '不行', data: null }, { isRes: true }, { code: 7, msg: '不行', data: null }],
  ])('%s resolves', async (path, body, options, expected) => {
    answer(body)
    expect(await POST(path, {}, options)).toEqual(expected)
    expect(feedback.toast).toBeUndefined()
  })

  test.each([
    ['an ordinary code is told', { code: 7, msg: '不行' }, {}, '不行'],
    ['201 is silent', { code: 201, msg: '不行' }, {}, undefined],
    ['the caller keeps it quiet', { code: 7, msg: '不行' }, { ignoreToast: true }, undefined],
    ['one message is kept quiet', { code: 7, msg: '不行' }, { silentErrorMessages: ['不行'] }, undefined],
  ])('%s', async (_, body, options, words) => {
    answer(body)
    expect(await failure(POST('/x', {}, options))).toMatchObject({ code: body.code, msg: body.msg, wasShown: true })
    expect(feedback.toast?.text).toBe(words)
  })

  test.each([null, undefined, ' '])('a refusal with %j for words is told by whoever waits for it', async (msg) => {
    answer({ code: 7, msg })
    const error = await failure(POST('/x'))
    expect([error.code, unshownMessage(error)]).toEqual([7, '暂时无法完成，请重试'])
    expect(feedback.toast).toBeUndefined()
  })

  test('a missing login is no refusal, and is told only where somebody waits', async () => {
    answer({ code: 9, msg: '无token信息' })
    const error = await failure(POST('/x'))
    expect([isRejection(error), error.requiresLogin, unshownMessage(error)]).toEqual([false, true, '请先登录'])
    expect(feedback.toast).toBeUndefined()
  })

  test('an app-wide code settles the call, marked as handled', async () => {
    answer({ code: 380012, msg: '目标已过期' })
    expect(await failure(POST('/x', {}, { isRes: true }))).toMatchObject({ isHandled: true })
    expect(react).toHaveBeenCalledWith(380012, '目标已过期', expect.any(Number))
    expect(feedback.toast).toBeUndefined()
  })

  test('a login-ending code that answers an earlier login leads nowhere', async () => {
    vi.stubGlobal(
      'fetch',
      vi.fn(async () => {
        token = 'NEW'
        return new Response('{"code":403,"msg":"登录已过期"}')
      }),
    )
    expect((await failure(POST('/x'))).isHandled).toBe(true)
    expect(react).not.toHaveBeenCalled()
  })

  test.each([
    ['no JSON', '<html>', 200, { status: 200, isHandled: false }],
    ['a strange status', '', 500, { status: 500, msg: 'HTTP:状态码异常！' }],
    ['a server that is down', '', 502, { status: 502, isHandled: true }],
  ])('%s', async (_, body, status, expected) => {
    answer(body, status)
    expect(await failure(POST('/x'))).toMatchObject(expected)
    expect(react).toHaveBeenCalledTimes(status === 502 ? 1 : 0)
  })

  test('no network has neither code nor status', async () => {
    vi.stubGlobal(
      'fetch',
      vi.fn(async () => {
        throw new TypeError('offline')
      }),
    )
    const error = await failure(POST('/x'))
    expect([error.code, error.status, error.msg]).toEqual([undefined, undefined, '网络异常，请稍后再试!'])
  })
})
