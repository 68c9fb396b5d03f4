/** Tests how the mock server reads and writes particular fields. */

import { expect, test } from 'vitest'
import type { EndpointName } from '../../server/core/appEndpoints'
import { createApiClient } from '../support/apiClient'

const callApi = createApiClient('main')

/** Fields that select an entry of an object on the server. */
const SELECTING_FIELDS: Array<{ endpoint: EndpointName; field: string; otherFields?: object }> = [
  { endpoint: 'getShareSetting', field: 'type' },
  { endpoint: 'submitLesson', field: 'type', otherFields: { pkId: 2001, content: '今天早睡了' } },
  { endpoint: 'getTeamHomeworkFunction', field: 'type' },
  { endpoint: 'getUserLeaveMessage', field: 'order', otherFields: { pkId: 2001, type: 'course' } },
  { endpoint: 'getHomeworkPostList', field: 'type', otherFields: { resourceId: 2001, resourceType: 1 } },
  { endpoint: 'getHomeworkPostList', field: 'order', otherFields: { resourceId: 2001, resourceType: 1 } },
]

test.each(SELECTING_FIELDS)(
  'in the field `$field` of $endpoint, names that objects inherit are treated like unknown values',
  async ({ endpoint, field, otherFields }) => {
    // A rejected request becomes an ordinary value here, so that errors can be compared in the
    // same way as results.
    const getResult = (value: string) =>
      callApi(endpoint, { ...otherFields, [field]: value }).catch((error: unknown) => error)
    // The response to a name that surely isn't an entry is the reference. The test doesn't care
    // whether that is an error or some default.
    const unknownResult = await getResult('unknown')
    // A plain lookup such as `entries['constructor']` finds an inherited function instead of
    // `undefined`, so the server could take the name for an existing entry.
    expect(await getResult('constructor')).toEqual(unknownResult)
    expect(await getResult('__proto__')).toEqual(unknownResult)
  },
)

test('times are sent in seconds, apart from fields that the platform sends in milliseconds', async () => {
  const page = { currentPage: 1, pageSize: 1 }
  const { audioList } = await callApi('getAudioList', page)
  const { articleList } = await callApi('getArticleList', page)
  // Ten digits are seconds, such as 1700000000, and the same time in milliseconds has thirteen. An
  // empty list fails too, because its first entry is `undefined`.
  expect(String(audioList![0].audioCreateTime)).toMatch(/^\d{10}$/)
  expect(String(articleList![0].articleCreateTime)).toMatch(/^\d{13}$/)
})
