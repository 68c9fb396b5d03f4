import { registerSeedPosts } from '../database/circle/seedPosts'
import { aboutLesson, SUBJECTS } from './about'
import { isOpen, progressOf } from '../database/lessons/campProgress'
import { campLessonOf } from '../database/lessons/camps'
import { readsOf } from '../database/lessons/content'
import { FIRST_MESSAGE, messages } from './messages'
import { findUser } from '../core/users'
import type { Post } from '../database/circle/post'
import { circle, featurePost, hidePost, countLikes, publishPost, setLike } from '../database/circle/posts'
import { isModerator, findForbiddenWords, rejectForbiddenWords, requireWriter } from '../database/circle/conduct'
import { FORUM } from '../database/circle/forums'
import { defineEndpoints, throwError, type Call } from '../core/endpoints'
import { lookUp, paginate } from '../core/lists'
import { defineTable } from '../core/database'
import { inMilliseconds } from '../core/time'
import { aboutShortVideo } from '../database/videos/comments'
import { seedHomework } from './seeds'

/** What members write under a lesson. It stands in the learning circle, too, in the homework's own forum. */

registerSeedPosts(seedHomework)

interface Draft {
  homeworkContent: string
  sensitiveWord: string[]
}
const drafts = defineTable(() => new Map<string, Draft>())
const draftOf = ({ requireUser, fields: { pkId, type } }: Call) => `${requireUser().userId} ${type} ${pkId}`

/** What a teacher wrote about a message. */
const remarks = defineTable(
  () => new Map(messages.flatMap(({ remark }, i) => (remark ? [[FIRST_MESSAGE + i, remark] as const] : []))),
)

function lessonOf({ db, fields: { pkId, type } }: Call) {
  const subject = lookUp(SUBJECTS, type) ?? throwError(1, '暂不支持在这里留言')
  const about = aboutLesson(subject, pkId) ?? throwError(1, '课程不存在')
  return { ...about, learners: readsOf(db, subject.find(pkId)!) }
}

function submit(call: Call) {
  const { db, fields } = call
  const { userId } = requireWriter(call)
  const content = (fields.content ?? '').trim()
  const shortVideo = fields.shortVideoHomework === '1'
  const about = shortVideo ? aboutShortVideo(fields.pkId) : lessonOf(call)
  if (about.trainingId && !isOpen(progressOf(db, userId), campLessonOf(about.id)!)) throwError(1, '这节课还没有解锁')
  if (content.length < 15 || content.length > 5000) throwError(1, '留言请写15到5000字')
  const found = findForbiddenWords(content)
  if (found.length) {
    drafts(db).set(draftOf(call), { homeworkContent: content, sensitiveWord: found })
    rejectForbiddenWords()
  }
  publishPost(db, {
    userId,
    forumId: FORUM.HOMEWORK,
    content,
    about,
    shortVideo,
    unlisted: fields.postRight === '0',
  })
  drafts(db).delete(draftOf(call))
  return true
}

const messageOf = ({ db }: Call, id: string) =>
  circle(db).posts.find(({ postId, state }) => postId === Number(id) && state !== 0) ?? throwError(1, '该留言已被删除')

function rowOf(call: Call, post: Post) {
  const { postId, userId, writtenAt, content, picked, state, likedBy } = post
  const { db, user } = call
  const author = findUser(db, userId)
  const remark = remarks(db).get(postId)
  return {
    homeworkId: postId,
    messageUserId: userId,
    headImgUrl: author?.headImgUrl,
    nickName: author?.nickName,
    writeTime: inMilliseconds(writtenAt),
    homeworkContent: content,
    isRecommend: picked === 1,
    shield: state === 0,
    teacherReplay: remark !== undefined,
    teacherContent: remark ?? '',
    messageUserIfBePraised: user && likedBy.has(user.userId) ? 1 : 0,
    messageUserBePraisedCount: countLikes(post),
    homeworkAdmin: isModerator(call),
  }
}
const orders: Record<string, (a: Post, b: Post) => number> = {
  recommend: (a, b) => b.picked - a.picked || b.writtenAt - a.writtenAt,
  asc: (a, b) => a.writtenAt - b.writtenAt,
  desc: (a, b) => b.writtenAt - a.writtenAt,
}

const moderate: Record<string, (message: Post, call: Call) => void> = {
  1: ({ postId }, { db, fields }) => {
    remarks(db).set(postId, fields.content?.trim() || throwError(1, '点评内容不能为空'))
  },
  2: (message, { db, requireUser }) => featurePost(db, message, requireUser().userId, true),
  3: (message, { db, requireUser }) => featurePost(db, message, requireUser().userId, false),
  4: hidePost,
}

function like(call: Call, id: string) {
  const { userId } = call.requireUser()
  const message = messageOf(call, id)
  if (message.likedBy.has(userId)) throwError(1, '请勿重复操作')
  setLike(call.db, message, userId, true)
  return true
}

export default defineEndpoints({
  submitLesson: submit,
  selectHomeworkStaging: (call) => drafts(call.db).get(draftOf(call)) ?? null,
  saveOrUpdateHomeworkStaging: (call) => {
    const content = call.fields.content?.trim()
    if (content) drafts(call.db).set(draftOf(call), { homeworkContent: content, sensitiveWord: [] })
    else drafts(call.db).delete(draftOf(call))
    return true
  },

  getUserLeaveMessage: (call) => {
    const { pkId, type, order, currentPage, pageSize } = call.fields
    const resourceType = lookUp(SUBJECTS, type)?.resourceType
    const found = circle(call.db)
      .posts.filter(({ about, state }) => state !== 0 && about?.id === Number(pkId) && about.type === resourceType)
      .sort(lookUp(orders, order) ?? orders.desc)
    return {
      userMessageList: paginate(found, currentPage, pageSize).map((post) => rowOf(call, post)),
      homeworkAdmin: isModerator(call),
    }
  },
  praiseLesson: (call) => like(call, call.fields.homeworkId),
  saveZarvicMessageLike: (call) => like(call, call.fields.messageId),
  getTeamHomeworkFunction: (call) => {
    call.requireUser()
    if (!isModerator(call)) throwError(1, '您没有管理权限')
    const run = lookUp(moderate, call.fields.type) ?? throwError(1, '操作不存在')
    run(messageOf(call, call.fields.homeworkId), call)
    return true
  },
})
