/** Tests the functions with which the app calls the server's endpoints. */

import { beforeEach, expect, test, vi } from 'vitest'
import { endpoint, endpointById } from '@/apis/endpoint'
import { GET, POST } from '@/apis/http'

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
    case: 'the options of the call in addition to those of the endpoint',
    call: () => endpoint('/x', { keepNulls: ['id'] })(FIELDS, { ignoreToast: true }),
    request: ['/x', FIELDS, { keepNulls: ['id'], ignoreToast: true }],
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
])('an endpoint function sends a POST request with $case', ({ call, request }) => {
  call()
  expect(POST).toHaveBeenCalledExactlyOnceWith(...request)
})

test('an endpoint function sends a GET request if the endpoint has this method', () => {
  endpoint('/x', { method: 'GET' })(FIELDS)
  expect(GET).toHaveBeenCalledExactlyOnceWith('/x', FIELDS, {})
  expect(POST).not.toHaveBeenCalled()
})
