import { expect, test, vi } from 'vitest'
import { loadSharedHomework } from '@/pages/home/picturePage/sharedHomework'

const query = { postId: '5', activityId: '7', studentId: '8', recordId: '9', recordType: 'COURSE' }
const record = { activityId: 7, recordId: 9, type: 'COURSE', circlePostId: 5 }

function answerWith(envelope: object) {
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
])('%j is no way in, and nothing is asked', async (wrong) => {
  const fetch = answerWith({ data: record })
  await expect(loadSharedHomework({ ...query, ...wrong })).rejects.toThrow('作业分享入口无效')
  expect(fetch).not.toHaveBeenCalled()
})

test.each([
  ['the server refuses', { code: 1, msg: 'ZV_PERIOD_ACCESS_DENIED' }, '5'],
  ['another record comes', { data: { ...record, recordId: 10 } }, '5'],
  ['the record has no post, and none is named', { data: { ...record, circlePostId: null } }, ''],
])('there is no right to share when %s', async (_, envelope, postId) => {
  answerWith(envelope)
  await expect(loadSharedHomework({ ...query, postId })).rejects.toThrow('暂无作业分享权限')
})

test('a record without a title says so', async () => {
  answerWith({ data: record })
  expect(await loadSharedHomework(query)).toMatchObject({ title: '课程主题暂不可用', date: '' })
})
