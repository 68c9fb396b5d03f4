/** Tests how the mock server lists the messages that users write about a lesson. */

import { expect, test } from 'vitest'
import { POST_LESSON_TYPE, POST_LIST_TYPE } from '@/apis/records/circle'
import { createApiClient } from '../support/apiClient'

const AUDIO_LESSON_ID = 3003

/** The first lesson of a training camp, which nobody has to unlock. */
const CAMP_LESSON_ID = 7001

/** Long enough for a message. */
const MESSAGE = '照着做了三天，家里安静多了，继续坚持。'

test.each([
  { name: 'an audio lesson', type: 'audio', id: AUDIO_LESSON_ID, resourceType: POST_LESSON_TYPE.AUDIO },
  { name: 'a camp lesson', type: 'zarvic', id: CAMP_LESSON_ID, resourceType: POST_LESSON_TYPE.CAMP_LESSON },
])('a message about $name appears in the list for this lesson', async ({ type, id, resourceType }) => {
  const callApi = createApiClient('learner')
  const IN_LEARNING_CIRCLE = 1
  await callApi('submitLesson', { type, pkId: id, content: MESSAGE, postRight: IN_LEARNING_CIRCLE })
  const NEWEST_FIRST = 2
  const listFields = { type: POST_LIST_TYPE.ABOUT_LESSON, resourceId: id, resourceType, order: NEWEST_FIRST }
  const list = await callApi('getHomeworkPostList', listFields)
  expect(list.circlePostVoList?.[0]).toMatchObject({ postContent: MESSAGE, postResourceVo: { resourceId: id } })
})
