import { beforeEach, describe, expect, test, vi } from 'vitest'
import {
  configureHttp,
  getUnshownMessage,
  isHandledByApp,
  isLoginRequired,
  isRejection,
  mayHaveSucceeded,
  POST,
  RequestError,
} from '@/apis/http'
import { digest } from '@/apis/signature'
import { config } from '@/config'
import { feedback } from '@/platform/feedback'

const onAppWideCode = vi.fn()
const onSilencedMessage = vi.fn()
let token = ''

/** Every request gets this response. An object is sent as JSON. */
function stubResponse(body: unknown, status = 200) {
  const text = typeof body === 'string' ? body : JSON.stringify(body)
  vi.stubGlobal(
    'fetch',
    vi.fn(async () => new Response(text, { status })),
  )
}
const getSentFields = () => new URLSearchParams(vi.mocked(fetch).mock.lastCall![1]!.body as string)

async function getError(request: Promise<unknown>): Promise<RequestError> {
  const error = await request.then(
    () => undefined,
    (reason: unknown) => reason,
  )
  expect(error).toBeInstanceOf(RequestError)
  return error as RequestError
}

beforeEach(() => {
  token = 'T'
  feedback.toast = undefined
  onAppWideCode.mockClear()
  onSilencedMessage.mockClear()
  configureHttp({ getToken: () => token, onAppWideCode, onSilencedMessage })
})

describe('signature', () => {
  test('covers the token and the values, sorted by the names of their fields', async () => {
    stubResponse({ code: 0, msg: '', data: 1 })
    await POST('/x', { b: 2, a: 'x', B: true, list: [1, 'z'], none: undefined })
    // Capital letters come first.
    const signedText = ['T', 'true', 'x', '2', '1,z', config.salt].join('')
    expect(getSentFields().get('sign')).toBe(digest(signedText))
  })

  test('is sent after the fields of the caller, with the time and the token', async () => {
    stubResponse({ code: 0, msg: '', data: 1 })
    await POST('/x', { b: 2, a: 'x', none: undefined })
    expect([...getSentFields().keys()]).toEqual(['b', 'a', 'sign', 'postTime', 'token', 'sourceType'])
    expect(getSentFields().get('postTime')).toMatch(/^\d{4}-\d\d-\d\d \d\d:\d\d:\d\d$/)
  })

  test('does without the token when the user requests a code for a new login', async () => {
    stubResponse({ code: 0, msg: '', data: null })
    await POST('/vlmr/study/v1.0/loginSendVerifyCode', { telephone: '1' })
    expect(getSentFields().get('sign')).toBe(digest(`1${config.salt}`))
    expect(getSentFields().has('token')).toBe(false)
  })
})

describe('a successful response', () => {
  test('loses its fields that are null, but lists keep their length', async () => {
    stubResponse({ code: 0, msg: '', data: { name: null, count: 0, rows: [{ id: 1, logo: null }, null] } })
    expect(await POST('/x')).toStrictEqual({ count: 0, rows: [{ id: 1 }, null] })
  })

  test.each([
    { case: 'its data', path: '/x', response: { code: 0, msg: '', data: 5 }, result: 5 },
    { case: 'its data if the code is a string', path: '/x', response: { code: '0', msg: '', data: 5 }, result: 5 },
    {
      case: 'the whole envelope for some endpoints',
      path: '/y/sendFish',
      response: { code: 0, msg: '好', data: 5 },
      result: { code: 0, msg: '好', data: 5 },
    },
  ])('resolves with $case', async ({ path, response, result }) => {
    stubResponse(response)
    expect(await POST(path)).toEqual(result)
    expect(feedback.toast).toBeUndefined()
  })
})

describe('a rejection', () => {
  test('resolves with the whole envelope if the caller asks for it', async () => {
    stubResponse({ code: 7, msg: '不行', data: null })
    expect(await POST('/x', {}, { isRes: true })).toEqual({ code: 7, msg: '不行', data: null })
    expect(feedback.toast).toBeUndefined()
  })

  test.each([
    { case: 'shows the message of the server', code: 7, options: {}, shownMessage: '不行' },
    { case: 'shows nothing if a phone number is missing', code: 201, options: {}, shownMessage: undefined },
    { case: 'shows nothing with `ignoreToast`', code: 7, options: { ignoreToast: true }, shownMessage: undefined },
    {
      case: 'shows nothing if its message is to be silent',
      code: 7,
      options: { silentErrorMessages: ['不行'] },
      shownMessage: undefined,
    },
  ])('$case, and the page has nothing left to show', async ({ code, options, shownMessage }) => {
    stubResponse({ code, msg: '不行' })
    const error = await getError(POST('/x', {}, options))
    expect(error).toMatchObject({ reason: 'rejected', code, msg: '不行', isSilent: true })
    expect(feedback.toast?.text).toBe(shownMessage)
  })

  test.each([null, undefined, ' '])('with the message %j leaves a general message to the page', async (msg) => {
    stubResponse({ code: 7, msg })
    const error = await getError(POST('/x'))
    expect(error.code).toBe(7)
    expect(getUnshownMessage(error)).toBe('暂时无法完成，请重试')
    expect(feedback.toast).toBeUndefined()
  })

  test('because of a missing login leaves the login to the page', async () => {
    stubResponse({ code: 9, msg: '无token信息' })
    const error = await getError(POST('/x'))
    expect(isRejection(error)).toBe(false)
    expect(isLoginRequired(error)).toBe(true)
    expect(getUnshownMessage(error)).toBe('请先登录')
    expect(feedback.toast).toBeUndefined()
  })
})

describe('an app-wide code', () => {
  test('is reported to the app, also if the caller asks for the envelope', async () => {
    stubResponse({ code: 380012, msg: '目标已过期' })
    const error = await getError(POST('/x', {}, { isRes: true }))
    expect(isHandledByApp(error)).toBe(true)
    expect(onAppWideCode).toHaveBeenCalledWith(380012, '目标已过期', expect.any(Number))
    expect(feedback.toast).toBeUndefined()
  })

  test('is ignored if it ends an earlier login', async () => {
    vi.stubGlobal(
      'fetch',
      vi.fn(async () => {
        token = 'NEW'
        return new Response('{"code":403,"msg":"登录已过期"}')
      }),
    )
    const error = await getError(POST('/x'))
    expect(isHandledByApp(error)).toBe(true)
    expect(onAppWideCode).not.toHaveBeenCalled()
  })
})

describe('without a valid response', () => {
  test.each([
    { case: 'no JSON', body: '<html>', status: 200, error: { status: 200 } },
    { case: 'a server error', body: '', status: 500, error: { status: 500, msg: 'HTTP:状态码异常！' } },
  ])('a request may have succeeded: $case', async ({ body, status, error }) => {
    stubResponse(body, status)
    expect(await getError(POST('/x'))).toMatchObject({ ...error, reason: 'responseLost' })
    expect(onAppWideCode).not.toHaveBeenCalled()
  })

  test('a request may have succeeded: no network', async () => {
    vi.stubGlobal(
      'fetch',
      vi.fn(async () => {
        throw new TypeError('offline')
      }),
    )
    const error = await getError(POST('/x'))
    expect(error).toMatchObject({ reason: 'responseLost', msg: '网络异常，请稍后再试!' })
    expect(error.code).toBeUndefined()
    expect(error.status).toBeUndefined()
  })

  test('the app shows the maintenance page if the server is down', async () => {
    stubResponse('', 502)
    const error = await getError(POST('/x'))
    expect(error.status).toBe(502)
    expect(isHandledByApp(error)).toBe(true)
    expect(mayHaveSucceeded(error)).toBe(true)
    expect(onAppWideCode).toHaveBeenCalledOnce()
  })
})
