/**
 * The poster page can show the homework of a student of the class programme. These tests check which links and records
 * it accepts.
 */

import { expect, test, vi } from 'vitest'
import { loadSharedHomework } from '@/pages/home/picturePage/sharedHomework'

/**
 * The ids match those in `RECORD`, as text here and as numbers there. Each test changes only the
 * field it is about, so that nothing else can cause the outcome.
 */
const QUERY = { postId: '5', activityId: '7', studentId: '8', recordId: '9', recordType: 'COURSE' }
const RECORD = { activityId: 7, recordId: 9, type: 'COURSE', circlePostId: 5 }

function mockServerResponse(envelope: object) {
  // `envelope` is spread last, so a test can override the successful `code`. Each call creates a
  // new `Response`, because the body of a response can be read only once.
  const fetchMock = vi.fn(async () => new Response(JSON.stringify({ code: 0, ...envelope })))
  vi.stubGlobal('fetch', fetchMock)
  return fetchMock
}

// The largest signed 32-bit integer is 2147483647, so the id in the third case is the first one
// that is too large.
test.each([
  { reason: 'an id of zero', invalidField: { recordId: '0' } },
  { reason: 'a fractional id', invalidField: { studentId: '1.5' } },
  { reason: 'an id that does not fit into 32 bits', invalidField: { activityId: '2147483648' } },
  { reason: 'an unknown type of record', invalidField: { recordType: 'SURVEY' } },
  { reason: 'a record that is not homework', invalidField: { recordType: 'REFRAME_ANSWER' } },
])('the app rejects a link with $reason without asking the server', async ({ invalidField }) => {
  // The server would answer with a valid record, so only the link itself can cause the rejection.
  const fetchMock = mockServerResponse({ data: RECORD })
  await expect(loadSharedHomework({ ...QUERY, ...invalidField })).rejects.toThrow('作业分享入口无效')
  expect(fetchMock).not.toHaveBeenCalled()
})

// Cases without a `postId` use the one from `QUERY`. The last case passes an empty one, because a
// post named by the link would do in place of the one missing in the record.
test.each([
  { reason: 'the server rejects the request', response: { code: 1, msg: 'ZV_PERIOD_ACCESS_DENIED' } },
  { reason: 'the server sends another record', response: { data: { ...RECORD, recordId: 10 } } },
  {
    reason: 'neither the record nor the link names a post',
    response: { data: { ...RECORD, circlePostId: null } },
    postId: '',
  },
])('the user may not share the homework if $reason', async ({ response, postId = QUERY.postId }) => {
  mockServerResponse(response)
  await expect(loadSharedHomework({ ...QUERY, postId })).rejects.toThrow('暂无作业分享权限')
})

test('the poster gets the title and the date of the record', async () => {
  mockServerResponse({ data: { ...RECORD, title: '睡前', learningDate: '2026-03-02' } })
  expect(await loadSharedHomework(QUERY)).toMatchObject({ title: '睡前', date: '2026-03-02' })
})

test('a record without a title gets a default one', async () => {
  mockServerResponse({ data: RECORD })
  // `RECORD` has no `learningDate` either, so the date is an empty string.
  expect(await loadSharedHomework(QUERY)).toMatchObject({ title: '课程主题暂不可用', date: '' })
})
