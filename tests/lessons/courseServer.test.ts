/** Tests how the mock server handles courses, favorites and homework. */

import { describe, expect, test } from 'vitest'
import { RESPONSE_CODE as APP_RESPONSE_CODE } from '@/apis/http'
import { POST_LESSON_TYPE, POST_LIST_TYPE } from '@/apis/records/circle'
import { MESSAGE_SOURCE, MODERATION_TYPE } from '@/apis/records/lessonMessages'
import { Database } from '../../server/core/database'
import { RESPONSE_CODE } from '../../server/core/endpoints'
import { getSeedUser, type SeedUserKey } from '../../server/core/users'
import { getModeration } from '../../server/database/circle/conduct'
import { grantCourse } from '../../server/database/membership/ownership'
import { createApiClient } from '../support/apiClient'

/**
 * The status table below names the publisher behind each of these ids. The giving, favorites and
 * homework tests also use 2002, so a change to that course in the seed data reaches far beyond the
 * table.
 */
const PLATFORM_COURSE_ID = 2002
const TEACHER_COURSE_ID = 2041
/**
 * The comparison below needs an article whose whole text before the first heading fits into the
 * shared summary.
 */
const ARTICLE_WITH_SHORT_INTRODUCTION_ID = 4003

/**
 * The VIP status covers the course of the platform (2002), but not the course of a teacher (2041),
 * where the same user counts as `MEMBER`.
 */
const VIP_USER = 'teamLeader'

/** A user who has bought the columns of both courses. */
const COLUMN_BUYER = 'main'
const WRITER = 'learner'
const MODERATOR = 'teacher'

/**
 * Tests that prepare or change data pass their own `db`, so that this request sees what they have
 * written. The status table leaves it out because it only reads seeded data.
 */
function getCourse(user: SeedUserKey | 'guest', courseId: number, db?: Database) {
  const callApi = createApiClient(user, db)
  return callApi('getCourseDetail', { courseId })
}

// `MEMBER` is the status of users who haven't bought the course.
test.each([
  { user: 'guest', publisher: 'the platform', courseId: PLATFORM_COURSE_ID, status: 'MEMBER' },
  { user: VIP_USER, publisher: 'the platform', courseId: PLATFORM_COURSE_ID, status: 'VIP' },
  { user: VIP_USER, publisher: 'a teacher', courseId: TEACHER_COURSE_ID, status: 'MEMBER' },
  { user: COLUMN_BUYER, publisher: 'a teacher', courseId: TEACHER_COURSE_ID, status: 'COLUMN' },
] as const)('the user $user has the status $status for a course of $publisher', async ({ user, courseId, status }) => {
  const course = await getCourse(user, courseId)
  expect(course.userBuyStatus).toBe(status)
})

// The course has to be granted before the request, in the same database that the client uses. The
// user id is also looked up there, so that both refer to the same seeded user.
test('the server lets a user who has bought a course give it to friends', async () => {
  const db = new Database()
  grantCourse(db, getSeedUser(db, WRITER).userId, PLATFORM_COURSE_ID)
  const course = await getCourse(WRITER, PLATFORM_COURSE_ID, db)
  expect(course).toMatchObject({ userBuyStatus: 'SINGLE', courseGiving: true })
})

test('the summary in a shared link ends before the first heading of the article', async () => {
  const article = await createApiClient('guest')('getArticleDetail', { articleId: ARTICLE_WITH_SHORT_INTRODUCTION_ID })
  // The split matches a bare `<h3>` without attributes. If the article had no such heading, the
  // first part would be the entire article.
  const [introduction] = article.articleContent!.split('<h3>')
  // Removes tags but keeps the text between them, so `<p>One <b>two</b></p>` becomes `One two`.
  // Spaces and line breaks outside the tags stay and have to match too.
  const HTML_TAGS = /<[^>]*>/g
  expect(article.shareContent).toBe(introduction.replace(HTML_TAGS, ''))
})

test('a favorite belongs to one user, who can remove it again', async () => {
  const db = new Database()
  const callApi = createApiClient(WRITER, db)
  const favorite = { id: PLATFORM_COURSE_ID, type: 'course' }
  // Reads the state through the course details, as a page would, and not from the answer to
  // `addFavorites`. Each call makes a client for the given user on the shared `db`.
  async function isFavoriteOf(user: SeedUserKey) {
    const course = await getCourse(user, PLATFORM_COURSE_ID, db)
    return course.favorites
  }

  await callApi('addFavorites', favorite)
  expect(await isFavoriteOf(WRITER)).toBe(true)
  // Would fail if the server stored the favorite with the course instead of with the user.
  expect(await isFavoriteOf(COLUMN_BUYER)).toBe(false)
  await callApi('removeFavorites', favorite)
  expect(await isFavoriteOf(WRITER)).toBe(false)
})

describe('homework', () => {
  const LESSON = { pkId: PLATFORM_COURSE_ID, type: 'course' }
  const CONTENT = '昨晚第一次没有催，他自己关了灯，我在门外站了很久。'
  // The defaults are evaluated on every call, so a call without `db` gets an empty slate of its
  // own. Tests that prepare the database or look at it afterwards have to pass theirs.
  function submitAs(user: SeedUserKey | 'guest', { db = new Database(), content = CONTENT } = {}) {
    const callApi = createApiClient(user, db)
    return callApi('submitLesson', { ...LESSON, content, postRight: 1 })
  }

  test('guests have to log in before they can submit homework', async () => {
    await expect(submitAs('guest')).rejects.toMatchObject({ code: RESPONSE_CODE.LOGIN_REQUIRED })
  })

  test('the server rejects the homework of blacklisted users', async () => {
    const db = new Database()
    const NO_REASON = ''
    // The blacklist is keyed by user id. The entry has to exist before the homework is submitted,
    // in the database that `submitAs` receives.
    getModeration(db).blacklist.set(getSeedUser(db, WRITER).userId, NO_REASON)
    await expect(submitAs(WRITER, { db })).rejects.toMatchObject({ code: RESPONSE_CODE.REJECTED })
  })

  test('homework with forbidden words becomes a draft until the corrected text is submitted', async () => {
    const db = new Database()
    const callApi = createApiClient(WRITER, db)
    // Only the last part of the added phrase is forbidden. The draft is therefore expected to name
    // `加微信`, not the entire phrase `想看的加微信`.
    const textWithForbiddenWords = `${CONTENT}想看的加微信`
    const rejection = { code: APP_RESPONSE_CODE.SENSITIVE_WORDS } // The app has to recognize this code.
    await expect(submitAs(WRITER, { db, content: textWithForbiddenWords })).rejects.toMatchObject(rejection)
    const draft = await callApi('selectHomeworkStaging', LESSON)
    expect(draft.sensitiveWord).toEqual(['加微信'])

    // Submits the same lesson again with the default content, which has no forbidden word. The
    // accepted homework replaces the draft, so the next request for it returns null.
    await submitAs(WRITER, { db })
    expect(await callApi('selectHomeworkStaging', LESSON)).toBeNull()
  })

  test('new homework appears below its course', async () => {
    const db = new Database()
    await submitAs(WRITER, { db })
    // With this order the new post has to be at index 0, ahead of any seeded posts.
    const NEWEST_FIRST = 2
    const { circlePostVoList } = await createApiClient(WRITER, db)('getHomeworkPostList', {
      type: POST_LIST_TYPE.ABOUT_LESSON,
      resourceId: PLATFORM_COURSE_ID,
      resourceType: POST_LESSON_TYPE.COURSE,
      order: NEWEST_FIRST,
    })
    expect(circlePostVoList![0].postContent).toBe(CONTENT)
  })
})

describe('comments on homework', () => {
  const COURSE_WITH_HOMEWORK_ID = 2021

  // Relies on seeded homework below this course. The comment test loads it before and after
  // commenting and expects the same homework to come first both times, so the order must not
  // depend on comments.
  async function loadFirstHomework(user: SeedUserKey, db: Database) {
    const lesson = { pkId: COURSE_WITH_HOMEWORK_ID, type: 'course' }
    const callApi = createApiClient(user, db)
    const request = { ...lesson, order: 'recommend', currentPage: 1, pageSize: 20 }
    const { userMessageList } = await callApi('getUserLeaveMessage', request)
    return userMessageList![0]
  }

  test('only moderators can comment on homework', async () => {
    const db = new Database()
    const { homeworkId } = await loadFirstHomework(WRITER, db)
    const COMMENT = '谢谢你写下来'
    function commentAs(user: SeedUserKey) {
      const callApi = createApiClient(user, db)
      const fields = { type: MODERATION_TYPE.COMMENT, source: MESSAGE_SOURCE.LESSON, homeworkId, content: COMMENT }
      return callApi('getTeamHomeworkFunction', fields)
    }

    // The rejected attempt comes first, on the same homework and with the same text, so the two
    // calls differ in nothing but the user.
    await expect(commentAs(WRITER)).rejects.toMatchObject({ code: RESPONSE_CODE.REJECTED })
    await commentAs(MODERATOR)
    // Loads the homework again as the writer, which shows that the comment was stored and is
    // visible to a user who can't moderate.
    expect((await loadFirstHomework(WRITER, db)).teacherContent).toBe(COMMENT)
  })

  test.each([
    { user: WRITER, isModerator: false },
    { user: MODERATOR, isModerator: true },
  ] as const)(
    'the server tells the app whether the user $user can moderate homework: $isModerator',
    async ({ user, isModerator }) => {
      expect((await loadFirstHomework(user, new Database())).homeworkAdmin).toBe(isModerator)
    },
  )
})
