import { expect, test } from 'vitest'
import { FORUM_ID, POST_LESSON_TYPE, POST_STATUS, type CirclePostDetail } from '@/apis/records/circle'
import { getPostContent } from '@/pages/cycle/trendDetail/postContent'

const LESSON: Partial<CirclePostDetail> = {
  resourceId: 7,
  resourceType: POST_LESSON_TYPE.COURSE,
  resourcePojo: { id: 9, trainingId: 3, curriculumName: '课' },
}
/** The app shows no card for lessons with this subtype. */
const SUBTYPE_WITHOUT_CARD = 10

interface ContentCase {
  title: string
  fields: Partial<CirclePostDetail>
  expected: unknown
}

test.each<ContentCase>([
  { title: 'a plain post shows its pictures', fields: {}, expected: { isFeatured: true, pictures: ['a'] } },
  {
    title: 'a check-in for a small target has a link to all small targets, and is never marked as featured',
    fields: { goalId: 2, forumId: FORUM_ID.GOAL },
    expected: { isFeatured: false, pictures: ['a'], hasSmallTargetTag: true },
  },
  {
    title: 'a check-in in another forum shows nothing',
    fields: { goalId: 2 },
    expected: undefined,
  },
  {
    title: 'homework shows a card for its lesson in place of pictures',
    fields: LESSON,
    expected: { pictures: [], card: { link: { query: { courseId: 7, order: 'desc' } } } },
  },
  {
    title: 'homework of a camp links to the lesson in its camp',
    fields: { ...LESSON, resourceType: POST_LESSON_TYPE.CAMP_LESSON },
    expected: { card: { link: { query: { id: 9, trainingId: 3 } } } },
  },
  {
    title: 'the card of an unknown kind of lesson has no link',
    fields: { ...LESSON, resourceType: 6 },
    expected: { card: { name: '课', link: undefined } },
  },
  {
    title: 'some lessons have no card',
    fields: { ...LESSON, resourcePojo: { subtypeOfResource: SUBTYPE_WITHOUT_CARD } },
    expected: { card: undefined },
  },
])('$title', ({ fields, expected }) => {
  const content = getPostContent({
    forumId: 1,
    postUserId: 1,
    picked: 1,
    postStatus: POST_STATUS.NORMAL,
    imageList: ['a'],
    ...fields,
  })
  if (expected) expect(content).toMatchObject(expected)
  else expect(content).toBeUndefined()
})
