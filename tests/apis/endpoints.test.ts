import { beforeEach, describe, expect, it, vi } from 'vitest'
import { settings } from '@/apis/account'
import { GET, POST } from '@/apis/http'
import { getLiveRecordPlaybackUrl } from '@/apis/meeting'
import { applyForLogoutVerify, withdrawPrivacyConsent } from '@/apis/member'
import {
  getGradeList,
  getZarvicLearningOverview,
  probeLegacyScope,
  recordZarvicMediaProgress,
  updateZarvicContentProgress,
} from '@/apis/practice'
import { submitLesson } from '@/apis/study'

const records = vi.hoisted(() => new Map<string, unknown>())
vi.mock('@/apis/http', () => ({ GET: vi.fn(), POST: vi.fn() }))
vi.mock('@/platform/storage', () => ({ storage: { get: (key: string) => records.get(key) } }))

beforeEach(() => {
  vi.clearAllMocks()
  records.clear()
})

const body = { id: 1 }
const contents = '/vlmr/study/practice/zarvic/v1/learning/contents'

it.each([
  ["the caller's options", () => settings(body, { ignoreToast: true }), ['/settings', body, { ignoreToast: true }]],
  ['the whole answer', () => applyForLogoutVerify(body), ['/vlmr/member/applyForLogoutVerify', body, { isRes: true }]],
  ['no argument', () => withdrawPrivacyConsent(), ['/vlmr/member/withdrawPrivacyConsent', {}, { ignoreToast: true }]],
  ['an id in the path', () => updateZarvicContentProgress(57, body), [`${contents}/57/progress`, body, {}]],
  [
    'an id in the path, silent',
    () => recordZarvicMediaProgress(57, body),
    [`${contents}/57/media-progress`, body, { ignoreToast: true }],
  ],
  [
    'an id that could lead elsewhere',
    () => getLiveRecordPlaybackUrl('801/../x?y'),
    ['/web/meeting/tencent/detailRecord/4.4.201/801%2F..%2Fx%3Fy', {}, {}],
  ],
])('posts with %s', (_, call, sent) => {
  call()
  expect(vi.mocked(POST).mock.calls).toEqual([sent])
})

it('reads the grade list by GET', () => {
  getGradeList(body)
  expect(GET).toHaveBeenCalledWith('/practice/grade/list', body, {})
  expect(POST).not.toHaveBeenCalled()
})

it('silences the missing class scope only for a probe', () => {
  getZarvicLearningOverview(body)
  getZarvicLearningOverview(body, probeLegacyScope)
  expect(vi.mocked(POST).mock.calls.map((call) => call[2]?.silentErrorMessages)).toEqual([
    undefined,
    ['ZV_SCOPE_REQUIRED'],
  ])
})

describe('submitLesson tells how the member came to the item', () => {
  it.each([
    ['nothing recorded', undefined, ''],
    ['the same item, its id as text', { pkId: 12, subTypeOfResource: 3 }, 3],
    ['another item', { pkId: 13, subTypeOfResource: 3 }, ''],
  ])('%s', (_, record, subTypeOfResource) => {
    records.set('subTypeOfResource', record)
    const lesson = { pkId: '12', subTypeOfResource: 'old' }
    submitLesson(lesson)
    expect(POST).toHaveBeenCalledWith('/vlmr/web/study/v1.0/submitLesson', { pkId: '12', subTypeOfResource }, {})
    expect(lesson.subTypeOfResource).toBe('old')
  })
})
