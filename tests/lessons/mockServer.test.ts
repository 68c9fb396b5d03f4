/*
 * Sends HTTP requests to the mock server as different users, and checks which rights, drafts,
 * messages and error codes they get. One server starts when the module loads, and all tests share
 * its database, so what one test stores is still there for the next. Where a request isn't the
 * point of a test, `gain` and `conduct` change the database directly. The users are given by their
 * position in the list of users, or as a guest.
 */
import { expect, test } from 'vitest'
import type { CourseRecord } from '@/apis/records/lessons'
import { users } from '../../server/core/users'
import { gain } from '../../server/database/membership/ownership'
import { conduct } from '../../server/database/circle/conduct'
import { startHttpServer } from '../support/httpServer'

const { server, sendRequest } = await startHttpServer()
/**
 * The type parameter only describes the expected data. Nothing checks the response against it.
 */
const call = <T>(who: number | 'guest', path: string, fields: Record<string, string | number>) =>
  sendRequest<T>(who, `/vlmr/${path}`, fields)

const course = async (who: number | 'guest', courseId: number) =>
  (await call<CourseRecord>(who, 'web/study/v1.0/getCourseDetail', { courseId })).data
/**
 * The database functions need the real id of a user, not the position that the requests use.
 */
const userId = (who: number) => users(server.db).all[who].userId

const GUEST = 'guest' as const
const VIP = 1
const NEW = 3
const MODERATOR = 7
// A guest gets `MEMBER` as well, so this status doesn't show that a user has access. The member
// for life gets `VIP` for one course, but not for the teacher's column.
test.each([
  ['a guest', GUEST, 2002, 'MEMBER'],
  ['a member for life', VIP, 2002, 'VIP'],
  ['the same on a teacher’s column', VIP, 2041, 'MEMBER'],
  ['a buyer of the column', 0, 2041, 'COLUMN'],
])('%s has the right to study that belongs to them', async (_, who, id, status) => {
  expect((await course(who, id)).userBuyStatus).toBe(status)
})

test('what a member does with a course is there when it is opened again', async () => {
  await call(NEW, 'web/study/v1.0/addFavorites', { id: 2002, type: 'course' })
  gain(server.db, userId(NEW), 'courses', 2002)
  expect(await course(NEW, 2002)).toMatchObject({ favorites: true, userBuyStatus: 'SINGLE', courseGiving: true })
  // The other user's view shows that a favorite belongs to one user and not to the course.
  expect(await course(0, 2002)).toMatchObject({ favorites: false, userBuyStatus: 'COLUMN' })
  await call(NEW, 'web/study/v1.0/removeFavorites', { id: 2002, type: 'course' })
  expect((await course(NEW, 2002)).favorites).toBe(false)
})

test('homework with refused words becomes a draft; mended, it stands on the board', async () => {
  const lesson = { pkId: 2002, type: 'course' }
  const content = '昨晚第一次没有催，他自己关了灯，我在门外站了很久。'
  const submit = (who: number | 'guest', text: string) =>
    call(who, 'web/study/v1.0/submitLesson', { ...lesson, content: text, postRight: 1 })
  const draft = async () =>
    (await call<{ sensitiveWord: string[] } | null>(NEW, 'web/study/v1.0/selectHomeworkStaging', lesson)).data
  // Reads as user 0, so the homework has to be visible to others than its author. The newest post
  // comes first, which is why the test looks at index 0.
  const board = async () =>
    (
      await call<{ circlePostVoList: { postContent: string }[] }>(0, 'learning/circle/4.1.200/getHomeworkPostList', {
        type: 3,
        resourceId: 2002,
        resourceType: 1,
        order: 2,
        currentPage: 1,
        pageSize: 20,
      })
    ).data.circlePostVoList

  // The elements are awaited from left to right, so the draft is read after the refused homework
  // has been sent.
  expect([
    (await submit(GUEST, content)).code,
    (await submit(NEW, `${content}想看的加微信`)).code,
    (await draft())?.sensitiveWord,
  ]).toEqual([403, 370042, ['加微信']])
  // Sending the text without the refused words succeeds and also removes the draft.
  expect([(await submit(NEW, content)).code, await draft(), (await board())[0].postContent]).toEqual([0, null, content])
  // From here on user 5 is blocked, and the server refuses the same text that it has just accepted
  // from another user.
  conduct(server.db).blacklist.set(userId(5), '')
  expect((await submit(5, content)).code).toBe(1)
})

test('only who looks after the messages comments on them', async () => {
  const feed = async (who: number) =>
    (
      await call<{ userMessageList: { homeworkId: number; teacherContent: string; homeworkAdmin: boolean }[] }>(
        who,
        'web/study/v1.0/getUserLeaveMessage',
        { pkId: 2021, type: 'course', order: 'recommend', currentPage: 1, pageSize: 20 },
      )
    ).data.userMessageList
  const [{ homeworkId }] = await feed(0)
  const comment = (who: number) =>
    call(who, 'web/study/v3.7.200/getTeamHomeworkFunction', { type: 1, source: 1, homeworkId, content: '谢谢你写下来' })
  // The learner tries first and is refused, so the comment found below can only be the
  // moderator's.
  expect([(await comment(NEW)).code, (await comment(MODERATOR)).code]).toEqual([1, 0])
  // The learner sees the comment too, but only the moderator is marked as an admin of the
  // homework.
  expect([(await feed(NEW))[0], (await feed(MODERATOR))[0].homeworkAdmin]).toEqual([
    expect.objectContaining({ teacherContent: '谢谢你写下来', homeworkAdmin: false }),
    true,
  ])
})
