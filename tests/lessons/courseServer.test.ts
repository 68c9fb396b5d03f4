import { describe, expect, test } from 'vitest'
import { RESPONSE_CODE as APP_RESPONSE_CODE } from '@/apis/http'
import { POST_LESSON_TYPE } from '@/apis/records/circle'
import { Database } from '../../server/core/database'
import { RESPONSE_CODE } from '../../server/core/endpoints'
import { getSeedUser, type SeedUserKey } from '../../server/core/users'
import { getModeration } from '../../server/database/circle/conduct'
import { addCourse } from '../../server/database/membership/ownership'
import { createApiClient } from '../support/apiClient'

/** What the mock server does with courses, favorites and homework. */

const PLATFORM_COURSE_ID = 2002
const TEACHER_COURSE_ID = 2041
const ARTICLE_WITH_SHORT_INTRODUCTION_ID = 4003

const VIP_USER = 'teamLeader'
/** Owns the columns of both courses. */
const COLUMN_OWNER = 'main'
const WRITER = 'learner'
const MODERATOR = 'teacher'

test.each([
  { user: 'guest', courseId: PLATFORM_COURSE_ID, status: 'MEMBER' },
  { user: VIP_USER, courseId: PLATFORM_COURSE_ID, status: 'VIP' },
  { user: VIP_USER, courseId: TEACHER_COURSE_ID, status: 'MEMBER' },
  { user: COLUMN_OWNER, courseId: TEACHER_COURSE_ID, status: 'COLUMN' },
] as const)('the purchase status of $user for course $courseId is $status', async ({ user, courseId, status }) => {
  const course = await createApiClient(user)('getCourseDetail', { courseId })
  expect(course.userBuyStatus).toBe(status)
})

test('a user who has bought a course can give it to friends', async () => {
  const db = new Database()
  addCourse(db, getSeedUser(db, WRITER).userId, PLATFORM_COURSE_ID)
  const course = await createApiClient(WRITER, db)('getCourseDetail', { courseId: PLATFORM_COURSE_ID })
  expect(course).toMatchObject({ userBuyStatus: 'SINGLE', courseGiving: true })
})

test('the summary in a shared link ends before the first heading of the article', async () => {
  const article = await createApiClient('guest')('getArticleDetail', { articleId: ARTICLE_WITH_SHORT_INTRODUCTION_ID })
  const [introduction] = article.articleContent!.split('<h3>')
  const HTML_TAGS = /<[^>]*>/g
  expect(article.shareContent).toBe(introduction.replace(HTML_TAGS, ''))
})

test('a favorite belongs to one user, who can remove it again', async () => {
  const db = new Database()
  const callApi = createApiClient(WRITER, db)
  const favorite = { id: PLATFORM_COURSE_ID, type: 'course' }
  async function isFavoriteOf(user: SeedUserKey) {
    const course = await createApiClient(user, db)('getCourseDetail', { courseId: PLATFORM_COURSE_ID })
    return course.favorites
  }

  await callApi('addFavorites', favorite)
  expect(await isFavoriteOf(WRITER)).toBe(true)
  expect(await isFavoriteOf(COLUMN_OWNER)).toBe(false)
  await callApi('removeFavorites', favorite)
  expect(await isFavoriteOf(WRITER)).toBe(false)
})

describe('homework', () => {
  const LESSON = { pkId: PLATFORM_COURSE_ID, type: 'course' }
  const CONTENT = '昨晚第一次没有催，他自己关了灯，我在门外站了很久。'
  const submitAs = (user: SeedUserKey | 'guest', content = CONTENT, db?: Database) =>
    createApiClient(user, db)('submitLesson', { ...LESSON, content, postRight: 1 })

  test('guests have to log in', async () => {
    await expect(submitAs('guest')).rejects.toMatchObject({ code: RESPONSE_CODE.LOGIN_REQUIRED })
  })

  test('blacklisted users are rejected', async () => {
    const db = new Database()
    getModeration(db).blacklist.set(getSeedUser(db, WRITER).userId, '')
    await expect(submitAs(WRITER, CONTENT, db)).rejects.toMatchObject({ code: RESPONSE_CODE.REJECTED })
  })

  test('a text with forbidden words becomes a draft, until the corrected text is published', async () => {
    const db = new Database()
    const callApi = createApiClient(WRITER, db)
    const textWithForbiddenWords = `${CONTENT}想看的加微信`
    await expect(submitAs(WRITER, textWithForbiddenWords, db)).rejects.toMatchObject({
      code: APP_RESPONSE_CODE.SENSITIVE_WORDS,
    })
    const draft = await callApi('selectHomeworkStaging', LESSON)
    expect(draft.sensitiveWord).toEqual(['加微信'])

    await submitAs(WRITER, CONTENT, db)
    expect(await callApi('selectHomeworkStaging', LESSON)).toBeNull()
    const NEWEST_FIRST = 2
    const { circlePostVoList } = await callApi('getHomeworkPostList', {
      type: 3,
      resourceId: PLATFORM_COURSE_ID,
      resourceType: POST_LESSON_TYPE.COURSE,
      order: NEWEST_FIRST,
    })
    expect(circlePostVoList![0].postContent).toBe(CONTENT)
  })

  test('only moderators can comment on homework', async () => {
    const COURSE_WITH_HOMEWORK_ID = 2021
    const ADD_COMMENT = 1
    const ABOUT_LESSON = 1
    const db = new Database()
    const loadMessages = async (user: SeedUserKey) => {
      const request = {
        pkId: COURSE_WITH_HOMEWORK_ID,
        type: 'course',
        order: 'recommend',
        currentPage: 1,
        pageSize: 20,
      }
      const response = await createApiClient(user, db)('getUserLeaveMessage', request)
      return response.userMessageList!
    }
    const [{ homeworkId }] = await loadMessages(WRITER)
    const comment = { type: ADD_COMMENT, source: ABOUT_LESSON, homeworkId, content: '谢谢你写下来' }

    const rejectedComment = createApiClient(WRITER, db)('getTeamHomeworkFunction', comment)
    await expect(rejectedComment).rejects.toMatchObject({ code: RESPONSE_CODE.REJECTED })
    await createApiClient(MODERATOR, db)('getTeamHomeworkFunction', comment)
    expect((await loadMessages(WRITER))[0]).toMatchObject({ teacherContent: comment.content, homeworkAdmin: false })
    expect((await loadMessages(MODERATOR))[0].homeworkAdmin).toBe(true)
  })
})
