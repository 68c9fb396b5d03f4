/** Tests how the app signs its requests, and how it handles responses and errors. */

import { beforeEach, describe, expect, test, vi } from 'vitest'
import {
  configureHttp,
  getMessageToShow,
  isHandledByApp,
  isLoginRequired,
  isRejection,
  mayHaveSucceeded,
  POST,
  RequestError,
  RESPONSE_CODE,
  toastIfNotShownYet,
} from '@/apis/http'
import { sendCodeH5App } from '@/apis/login'
import { digest } from '@/apis/signature'
import { config } from '@/config'
import { feedback } from '@/platform/feedback'

const onAppWideCode = vi.fn()
const onTokenAccepted = vi.fn()
const onSilencedMessage = vi.fn()
let token = ''

/** A code that only some pages know. */
const REJECTED = 7

/** `respond` runs for every request. */
function stubFetch(respond: () => Response) {
  const fetchMock = vi.fn(async () => respond())
  vi.stubGlobal('fetch', fetchMock)
}

/** Every request gets this response. An object is sent as JSON. */
function stubResponse(body: unknown, status = 200) {
  const text = typeof body === 'string' ? body : JSON.stringify(body)
  stubFetch(() => new Response(text, { status }))
}

function getSentFields() {
  const [, init] = vi.mocked(fetch).mock.lastCall!
  return new URLSearchParams(init!.body as string)
}

async function getError(request: Promise<unknown>): Promise<RequestError> {
  const error = await request.catch((reason: unknown) => reason)
  expect(error).toBeInstanceOf(RequestError)
  return error as RequestError
}

beforeEach(() => {
  vi.clearAllMocks()
  token = 'T'
  feedback.toast = undefined
  configureHttp({ getToken: () => token, onAppWideCode, onTokenAccepted, onSilencedMessage })
})

describe('signature', () => {
  test('the signature covers the token and the values, sorted by the names of their fields', async () => {
    stubResponse({ code: 0, msg: '', data: 1 })
    await POST('/x', { b: 2, a: 'x', B: true, list: [1, 'z'], none: undefined })
    // Capital letters come first.
    const signedText = ['T', 'true', 'x', '2', '1,z', config.salt].join('')
    expect(getSentFields().get('sign')).toBe(digest(signedText))
  })

  test('the signature is sent after the fields of the caller, with the time and the token', async () => {
    stubResponse({ code: 0, msg: '', data: 1 })
    await POST('/x', { b: 2, a: 'x', none: undefined })
    expect([...getSentFields().keys()]).toEqual(['b', 'a', 'sign', 'postTime', 'token', 'sourceType'])
    expect(getSentFields().get('postTime')).toMatch(/^\d{4}-\d\d-\d\d \d\d:\d\d:\d\d$/)
  })

  test('a request for a code for a new login has no token, not even in its signature', async () => {
    stubResponse({ code: 0, msg: '', data: null })
    await sendCodeH5App({ telephone: '1' })
    expect(getSentFields().get('sign')).toBe(digest(`1${config.salt}`))
    expect(getSentFields().has('token')).toBe(false)
  })
})

describe('a successful response', () => {
  test('a response loses its fields that are null, but lists keep their length', async () => {
    stubResponse({ code: 0, msg: '', data: { name: null, count: 0, rows: [{ id: 1, logo: null }, null] } })
    expect(await POST('/x')).toStrictEqual({ count: 0, rows: [{ id: 1 }, null] })
  })

  test('a response keeps the null fields that the caller has named', async () => {
    stubResponse({ code: 0, msg: '', data: { rows: [{ logo: null, subjectId: null }] } })
    expect(await POST('/x', {}, { keepNulls: ['subjectId'] })).toStrictEqual({ rows: [{ subjectId: null }] })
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
  ])('a successful request resolves with $case', async ({ path, response, result }) => {
    stubResponse(response)
    expect(await POST(path)).toEqual(result)
    expect(feedback.toast).toBeUndefined()
  })
})

describe('a rejection', () => {
  test('a rejected request resolves with the whole envelope if the caller asks for it', async () => {
    stubResponse({ code: REJECTED, msg: '不行', data: null })
    expect(await POST('/x', {}, { isRes: true })).toEqual({ code: REJECTED, msg: '不行', data: null })
    expect(feedback.toast).toBeUndefined()
  })

  test.each([
    { case: 'shows the message of the server', toast: '不行' },
    { case: 'shows nothing if a phone number is missing', code: RESPONSE_CODE.NO_PHONE },
    { case: 'shows nothing with `ignoreToast`', options: { ignoreToast: true }, isSilenced: true },
    {
      case: 'shows nothing if the caller has named its message',
      options: { silentErrorMessages: ['不行'] },
      isSilenced: true,
    },
  ])(
    'a rejected request $case, and the page has nothing left to show',
    async ({ code = REJECTED, options, toast, isSilenced }) => {
      stubResponse({ code, msg: '不行' })
      const error = await getError(POST('/x', {}, options))
      expect(error).toMatchObject({ reason: 'rejected', code, msg: '不行', needsNoMessage: true })
      expect(feedback.toast?.text).toBe(toast)
      expect(onSilencedMessage.mock.calls).toEqual(isSilenced ? [['不行']] : [])
    },
  )

  test.each([null, undefined, ' ', 'ZV_REQUEST_INVALID'])(
    'if a rejection has the message %j, which no user can read, the page shows a general one',
    async (msg) => {
      stubResponse({ code: REJECTED, msg })
      const error = await getError(POST('/x'))
      expect(error.code).toBe(REJECTED)
      expect(getMessageToShow(error)).toBe('暂时无法完成，请重试')
      expect(feedback.toast).toBeUndefined()

      toastIfNotShownYet(error)
      expect(feedback.toast).toMatchObject({ text: '暂时无法完成，请重试' })
    },
  )

  test('a rejection because of a missing login shows no message, but leaves the login to the page', async () => {
    stubResponse({ code: REJECTED, msg: '无token信息' })
    const error = await getError(POST('/x'))
    expect(isRejection(error)).toBe(false)
    expect(isLoginRequired(error)).toBe(true)
    expect(getMessageToShow(error)).toBe('请先登录')
    expect(feedback.toast).toBeUndefined()
  })
})

test.each([
  { response: 'a success', code: RESPONSE_CODE.SUCCESS, msg: '', isAccepted: true },
  { response: 'a rejection for another reason', code: REJECTED, msg: '不行', isAccepted: true },
  { response: 'a rejection because the login is missing', code: REJECTED, msg: '无token信息', isAccepted: false },
  { response: 'the end of the login', code: RESPONSE_CODE.UNAUTHORIZED, msg: '', isAccepted: false },
])('after $response, the login counts as accepted: $isAccepted', async ({ code, msg, isAccepted }) => {
  stubResponse({ code, msg })
  await POST('/x').catch(() => undefined)
  expect(onTokenAccepted).toHaveBeenCalledTimes(isAccepted ? 1 : 0)
})

describe('an app-wide code', () => {
  test('an app-wide code is reported to the app, even if the caller asks for the envelope', async () => {
    stubResponse({ code: RESPONSE_CODE.GOAL_EXPIRED, msg: '目标已过期' })
    const error = await getError(POST('/x', {}, { isRes: true }))
    expect(isHandledByApp(error)).toBe(true)
    expect(onAppWideCode).toHaveBeenCalledWith(RESPONSE_CODE.GOAL_EXPIRED, '目标已过期', expect.any(Number))
    expect(feedback.toast).toBeUndefined()
  })

  test('an app-wide code is ignored if it ends an earlier login', async () => {
    stubFetch(() => {
      token = 'NEW' // The user logs in again while the request is pending.
      return new Response(JSON.stringify({ code: RESPONSE_CODE.UNAUTHORIZED, msg: '登录已过期' }))
    })
    const error = await getError(POST('/x'))
    expect(isHandledByApp(error)).toBe(true)
    expect(onAppWideCode).not.toHaveBeenCalled()
  })
})

describe('without a valid response', () => {
  test.each([
    { case: 'the response is no JSON', body: '<html>', status: 200, error: { status: 200 } },
    { case: 'the server reports an error', body: '', status: 500, error: { status: 500, msg: 'HTTP:状态码异常！' } },
  ])('the request may have succeeded if $case', async ({ body, status, error: expectedError }) => {
    stubResponse(body, status)
    const error = await getError(POST('/x'))
    expect(error).toMatchObject({ ...expectedError, reason: 'responseLost' })
    expect(mayHaveSucceeded(error)).toBe(true)
    expect(onAppWideCode).not.toHaveBeenCalled()
  })

  test('the request may have succeeded if the connection fails', async () => {
    stubFetch(() => {
      throw new TypeError('offline')
    })
    const error = await getError(POST('/x'))
    expect(error).toMatchObject({ reason: 'responseLost', msg: '网络异常，请稍后再试!' })
    expect(mayHaveSucceeded(error)).toBe(true)
    expect(error.code).toBeUndefined()
    expect(error.status).toBeUndefined()
  })

  test('the app learns that the server is down for maintenance', async () => {
    stubResponse('', 502) // The platform sends this status during maintenance.
    const error = await getError(POST('/x'))
    expect(error.status).toBe(502)
    expect(isHandledByApp(error)).toBe(true)
    expect(mayHaveSucceeded(error)).toBe(true)
    expect(onAppWideCode).toHaveBeenCalledExactlyOnceWith('maintenance', '')
  })
})
