import { expect, test } from 'vitest'
import { getResourceCard } from '@/components/posts/resourceCards'
import { FORUM } from '@/apis/records/circle'
import { Database } from '../../server/core/database'
import { createAboutLesson, HOMEWORK_TARGETS } from '../../server/homework/lessonKinds'
import { getForm } from '../../server/database/selfCheck/forms'
import { createApiClient } from '../support/apiClient'

test('every card in the circle’s feed leads to the lesson or the form that it names', async () => {
  const callApi = createApiClient('customer', new Database())
  const content = '照着视频做了一遍，孩子吃得很香。'
  await callApi('submitLesson', { pkId: 7002, content, postRight: 1, shortVideoHomework: 1 })
  const { circlePostVoList } = await callApi('getNewestPostsList', { currentPage: 1, pageSize: 1000 })
  const linked = circlePostVoList!.filter((post) => getResourceCard(post)?.link)

  const names = linked.flatMap(({ forumId, selfCheckInfoId = 1, postResourceVo: card }) => {
    if (forumId === FORUM.SELF_CHECK) return { shown: card?.resourceName, found: getForm(selfCheckInfoId).name }
    if (forumId !== FORUM.HOMEWORK || !card) return []
    const subject = Object.values(HOMEWORK_TARGETS).find(({ lessonType }) => lessonType === card.resourceType)!
    return { shown: card.resourceName, found: createAboutLesson(subject, card.resourceId)?.name }
  })
  expect(names.length).toBeGreaterThan(10)
  expect(names.filter(({ shown, found }) => shown !== found)).toEqual([])
})
