import { expect, test } from 'vitest'
import { FORUM_ID, type CirclePost } from '@/apis/records/circle'
import { getResourceCard } from '@/components/posts/resourceCards'
import { Database } from '../../server/core/database'
import { HOMEWORK_TARGETS } from '../../server/homework/homeworkTargets'
import { getForm } from '../../server/database/selfCheck/forms'
import { createApiClient } from '../support/apiClient'

/** Below a post about a lesson or a self-check, a card links to it. The card contains its name. */
test('the cards below posts in the circle have the name of the linked lesson or questionnaire', async () => {
  const callApi = createApiClient('customer', new Database())
  const comment = { pkId: 7002, content: '照着视频做了一遍，孩子吃得很香。', postRight: 1, shortVideoHomework: 1 }
  await callApi('submitLesson', comment)

  const { circlePostVoList } = await callApi('getNewestPostsList', { currentPage: 1, pageSize: 1000 })
  const cards = circlePostVoList!
    .filter((post) => getResourceCard(post, { showsLesson: true })?.link)
    .map((post) => ({ shownName: post.postResourceVo?.resourceName, linkedName: findLinkedName(post) }))
    .filter(({ linkedName }) => linkedName !== 'unknown')
  expect(cards.length).toBeGreaterThan(10)
  for (const { shownName, linkedName } of cards) expect(shownName).toBe(linkedName)
})

/** Returns `unknown` for cards that link to something else, such as the diet diary. */
function findLinkedName({ forumId, selfCheckInfoId = 1, postResourceVo: card }: CirclePost): string | undefined {
  if (forumId === FORUM_ID.SELF_CHECK) return getForm(selfCheckInfoId).name
  if (forumId !== FORUM_ID.HOMEWORK || !card) return 'unknown'
  const target = Object.values(HOMEWORK_TARGETS).find(({ lessonType }) => lessonType === card.resourceType)!
  return target.findById(card.resourceId!)?.title
}
