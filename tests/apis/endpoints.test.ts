import { beforeEach, describe, expect, test, vi } from 'vitest'
import { settings, applyForLogoutVerify, withdrawPrivacyConsent } from '@/apis/account'
import { CONTENT_SOURCE } from '@/apis/contentSource'
import { GET, POST } from '@/apis/http'
import { submitLesson } from '@/apis/lessons'
import { getLiveRecordPlaybackUrl } from '@/apis/live'
import {
  getZarvicLearningOverview,
  probeLegacyScope,
  recordZarvicMediaProgress,
  updateZarvicContentProgress,
} from '@/apis/programme'
import { getGradeList } from '@/apis/tickets'

const storedValues = vi.hoisted(() => new Map<string, unknown>())
vi.mock('@/apis/http', () => ({ GET: vi.fn(), POST: vi.fn() }))
vi.mock('@/platform/storage', () => ({ storage: { get: (key: string) => storedValues.get(key) } }))

beforeEach(() => {
  vi.clearAllMocks()
  storedValues.clear()
})

const FIELDS = { id: 1 }
const CONTENTS_PATH = '/vlmr/study/practice/zarvic/v1/learning/contents'

test.each([
  {
    case: 'the options of the call',
    call: () => settings(FIELDS, { ignoreToast: true }),
    request: ['/settings', FIELDS, { ignoreToast: true }],
  },
  {
    case: 'the options of the endpoint',
    call: () => applyForLogoutVerify(FIELDS),
    request: ['/vlmr/member/applyForLogoutVerify', FIELDS, { isRes: true }],
  },
  {
    case: 'no fields',
    call: () => withdrawPrivacyConsent(),
    request: ['/vlmr/member/withdrawPrivacyConsent', {}, { ignoreToast: true }],
  },
  {
    case: 'an id in the path',
    call: () => updateZarvicContentProgress(57, FIELDS),
    request: [`${CONTENTS_PATH}/57/progress`, FIELDS, {}],
  },
  {
    case: 'an id in the path and the options of the endpoint',
    call: () => recordZarvicMediaProgress(57, FIELDS),
    request: [`${CONTENTS_PATH}/57/media-progress`, FIELDS, { ignoreToast: true }],
  },
  {
    case: 'an id that would change the path unless it was encoded',
    call: () => getLiveRecordPlaybackUrl('801/../x?y'),
    request: ['/web/meeting/tencent/detailRecord/4.4.201/801%2F..%2Fx%3Fy', {}, {}],
  },
])('sends a POST request with $case', ({ call, request }) => {
  call()
  expect(POST).toHaveBeenCalledExactlyOnceWith(...request)
})

test('sends a GET request if the endpoint is declared so', () => {
  getGradeList(FIELDS)
  expect(GET).toHaveBeenCalledWith('/practice/grade/list', FIELDS, {})
  expect(POST).not.toHaveBeenCalled()
})

test('suppresses the message about a missing scope only in a probe', () => {
  getZarvicLearningOverview(FIELDS)
  expect(vi.mocked(POST).mock.lastCall![2]?.silentErrorMessages).toBeUndefined()
  getZarvicLearningOverview(FIELDS, probeLegacyScope)
  expect(vi.mocked(POST).mock.lastCall![2]?.silentErrorMessages).toEqual(['ZV_SCOPE_REQUIRED'])
})

describe('submitLesson', () => {
  const LESSON_ID = '12'

  test.each([
    {
      case: 'the source of this lesson',
      storedSource: { pkId: 12, subTypeOfResource: CONTENT_SOURCE.SEARCH },
      sent: 3,
    },
    { case: 'no source if none is stored', storedSource: undefined, sent: '' },
    {
      case: 'no source if the stored one belongs to another lesson',
      storedSource: { pkId: 13, subTypeOfResource: CONTENT_SOURCE.SEARCH },
      sent: '',
    },
  ])('sends $case', ({ storedSource, sent }) => {
    storedValues.set('subTypeOfResource', storedSource)
    const fields = { pkId: LESSON_ID, subTypeOfResource: 'old' }
    submitLesson(fields)
    const sentFields = { pkId: LESSON_ID, subTypeOfResource: sent }
    expect(POST).toHaveBeenCalledWith('/vlmr/web/study/v1.0/submitLesson', sentFields, {})
    expect(fields.subTypeOfResource).toBe('old')
  })
})
