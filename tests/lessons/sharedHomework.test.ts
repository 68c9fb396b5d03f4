import { expect, test, vi } from 'vitest'
import { loadSharedHomework } from '@/pages/home/picturePage/sharedHomework'

/** The poster page can show the homework of a programme's student. These tests check who may open it. */

const QUERY = { postId: '5', activityId: '7', studentId: '8', recordId: '9', recordType: 'COURSE' }
const RECORD = { activityId: 7, recordId: 9, type: 'COURSE', circlePostId: 5 }

function mockServerResponse(envelope: object) {
  const fetch = vi.fn(async () => new Response(JSON.stringify({ code: 0, ...envelope })))
  vi.stubGlobal('fetch', fetch)
  return fetch
}

test.each([
  { recordId: '0' },
  { studentId: '1.5' },
  { activityId: '2147483648' },
  { recordType: 'SURVEY' },
  { recordType: 'REFRAME_ANSWER' },
])('rejects a link with the invalid value %j without asking the server', async (invalidField) => {
  const fetch = mockServerResponse({ data: RECORD })
  await expect(loadSharedHomework({ ...QUERY, ...invalidField })).rejects.toThrow('作业分享入口无效')
  expect(fetch).not.toHaveBeenCalled()
})

test.each([
  { reason: 'the server rejects the request', response: { code: 1, msg: 'ZV_PERIOD_ACCESS_DENIED' }, postId: '5' },
  { reason: 'the server sends another record', response: { data: { ...RECORD, recordId: 10 } }, postId: '5' },
  {
    reason: 'neither the record nor the link names a post',
    response: { data: { ...RECORD, circlePostId: null } },
    postId: '',
  },
])('forbids sharing if $reason', async ({ response, postId }) => {
  mockServerResponse(response)
  await expect(loadSharedHomework({ ...QUERY, postId })).rejects.toThrow('暂无作业分享权限')
})

test('uses a default title for a record without one', async () => {
  mockServerResponse({ data: RECORD })
  expect(await loadSharedHomework(QUERY)).toMatchObject({ title: '课程主题暂不可用', date: '' })
})
