import { beforeEach, expect, test, vi } from 'vitest'
import { endpoint, endpointById } from '@/apis/endpoint'
import { GET, POST } from '@/apis/http'
import { getZarvicLearningOverview, probeLegacyScope } from '@/apis/programme'

vi.mock('@/apis/http', () => ({ GET: vi.fn(), POST: vi.fn() }))

beforeEach(() => {
  vi.clearAllMocks()
})

const FIELDS = { name: '小鹿' }

test.each([
  {
    case: 'no fields',
    call: () => endpoint('/x')(),
    request: ['/x', {}, {}],
  },
  {
    case: 'the options of the endpoint',
    call: () => endpoint('/x', { isRes: true })(FIELDS),
    request: ['/x', FIELDS, { isRes: true }],
  },
  {
    case: 'the options of the call in place of those of the endpoint',
    call: () => endpoint('/x', { ignoreToast: true })(FIELDS, { ignoreToast: false }),
    request: ['/x', FIELDS, { ignoreToast: false }],
  },
  {
    case: 'an id in the path',
    call: () => endpointById('/x/{id}/y', { ignoreToast: true })(57, FIELDS),
    request: ['/x/57/y', FIELDS, { ignoreToast: true }],
  },
  {
    case: 'an id that would change the path unless it was encoded',
    call: () => endpointById('/x/{id}')('801/../x?y'),
    request: ['/x/801%2F..%2Fx%3Fy', {}, {}],
  },
])('sends a POST request with $case', ({ call, request }) => {
  call()
  expect(POST).toHaveBeenCalledExactlyOnceWith(...request)
})

test('sends a GET request if the endpoint has this method', () => {
  endpoint('/x', { method: 'GET' })(FIELDS)
  expect(GET).toHaveBeenCalledExactlyOnceWith('/x', FIELDS, {})
  expect(POST).not.toHaveBeenCalled()
})

test('the user sees that a class does not belong to the programme, unless the app only wanted to find that out', () => {
  const path = expect.stringContaining('/zarvic/')
  const keepNulls = ['subjectId']
  getZarvicLearningOverview(FIELDS)
  expect(POST).toHaveBeenLastCalledWith(path, FIELDS, { keepNulls })
  getZarvicLearningOverview(FIELDS, probeLegacyScope)
  expect(POST).toHaveBeenLastCalledWith(path, FIELDS, { keepNulls, silentErrorMessages: ['ZV_SCOPE_REQUIRED'] })
})
