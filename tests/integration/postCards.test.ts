/*
 * Compares the resource name on linked post cards with the form name or title that the server's
 * own lookups return for the same ids. The posts come from the API, after one homework entry for a
 * short video has been added. The expected names bypass the API, so a wrong name in a response
 * can't confirm itself.
 */
import { expect, test } from 'vitest'
import { FORUM_ID, type CirclePost } from '@/apis/records/circle'
import { getResourceCard } from '@/components/posts/resourceCards'
import { Database } from '../../server/core/database'
import { getForm, MAIN_FORM_ID } from '../../server/database/selfCheck/forms'
import { LESSON_SOURCES } from '../../server/homework/lessonSources'
import { createApiClient } from '../support/apiClient'

const SHORT_VIDEO_ID = 7002

test('the card below a post about a lesson or a self-check has the name of the page that it links to', async () => {
  const callApi = createApiClient('customer', new Database())
  await callApi('submitLesson', {
    pkId: SHORT_VIDEO_ID,
    content: '照着视频做了一遍，孩子吃得很香。',
    postRight: 1, // The comment also appears in the circle.
    shortVideoHomework: 1, // `pkId` belongs to a short video, not to a lesson.
  })

  const { circlePostVoList } = await callApi('getNewestPostsList', { currentPage: 1, pageSize: 1000 })
  // A name that the lookup can't find stays in the list as undefined. Only `unknown` is dropped.
  const cards = circlePostVoList!
    .filter((post) => getResourceCard(post, { showsLesson: true })?.link)
    .map((post) => ({ shownName: post.postResourceVo?.resourceName, linkedName: findLinkedName(post) }))
    .filter(({ linkedName }) => linkedName !== 'unknown')
  // Without this check, the loop below would pass on an empty list.
  expect(cards.length, 'the seed data has many such posts').toBeGreaterThan(10)
  for (const { shownName, linkedName } of cards) expect(shownName).toBe(linkedName)
})

/** Returns `unknown` for cards that link to something else, such as the diet diary. */
function findLinkedName({
  forumId,
  selfCheckInfoId = MAIN_FORM_ID,
  postResourceVo: card,
}: CirclePost): string | undefined {
  // The default above makes a post without `selfCheckInfoId` count as one about the main form.
  if (forumId === FORUM_ID.SELF_CHECK) return getForm(selfCheckInfoId).name
  if (forumId !== FORUM_ID.HOMEWORK || !card) return 'unknown'
  const source = Object.values(LESSON_SOURCES).find(({ lessonType }) => lessonType === card.resourceType)!
  return source.findById(card.resourceId!)?.title
}
