import { expect, test } from 'vitest'
import type { EndpointName } from '../../server/core/appEndpoints'
import { Database } from '../../server/core/database'
import { createApiClient } from '../support/apiClient'

const callApi = createApiClient('main', new Database())

test.each<[EndpointName, string, Record<string, unknown>]>([
  ['getShareSetting', 'type', {}],
  ['submitLesson', 'type', { pkId: 2001, content: '今天早睡了' }],
  ['getTeamHomeworkFunction', 'type', {}],
  ['getUserLeaveMessage', 'order', { pkId: 2001, type: 'course' }],
  ['getHomeworkPostList', 'type', { resourceId: 2001, resourceType: 1 }],
  ['getHomeworkPostList', 'order', { resourceId: 2001, resourceType: 1 }],
])('%s takes an inherited name in `%s` like any unknown word', async (name, field, others) => {
  const outcome = (word: string) => callApi(name, { ...others, [field]: word }).catch((refusal: unknown) => refusal)
  for (const word of ['constructor', '__proto__']) expect(await outcome(word)).toEqual(await outcome('unknown'))
})

test('a time goes out in seconds, and in milliseconds where they are promised', async () => {
  const { audioList = [] } = await callApi('getAudioList', { currentPage: 1, pageSize: 1 })
  const { articleList = [] } = await callApi('getArticleList', { currentPage: 1, pageSize: 1 })
  expect(String(audioList[0].audioCreateTime)).toMatch(/^\d{10}$/)
  expect(String(articleList[0].articleCreateTime)).toMatch(/^\d{13}$/)
})
