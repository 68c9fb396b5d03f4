import { bringsPosts } from '../world/circle/seedPosts'
import { aboutLesson, SUBJECTS } from './about'
import { isOpen, progressOf } from '../world/lessons/campProgress'
import { campLessonOf } from '../world/lessons/camps'
import { readsOf } from '../world/lessons/content'
import { FIRST_MESSAGE, messages } from './messages'
import { memberById } from '../core/members'
import type { Post } from '../world/circle/post'
import { circle, featurePost, hidePost, likesOf, publishPost, setLike } from '../world/circle/posts'
import { isModerator, refusedWordsIn, refuseWords, writer } from '../world/circle/conduct'
import { FORUM } from '../world/circle/forums'
import { family, lookUp, pageOf, refuse, type Call } from '../core/family'
import { slice } from '../core/world'
import { inMs } from '../core/time'
import { aboutShortVideo } from '../world/videos/comments'
import { seedHomework } from './seeds'

/** What members write under a lesson. It stands in the learning circle, too, in the homework's own forum. */

bringsPosts(seedHomework)

interface Draft {
  homeworkContent: string
  sensitiveWord: string[]
}
const drafts = slice(() => new Map<string, Draft>())
const draftOf = ({ me, fields: { pkId, type } }: Call) => `${me().userId} ${type} ${pkId}`

/** What a teacher wrote about a message. */
const remarks = slice(
  () => new Map(messages.flatMap(({ remark }, i) => (remark ? [[FIRST_MESSAGE + i, remark] as const] : []))),
)

function lessonOf({ world, fields: { pkId, type } }: Call) {
  const subject = lookUp(SUBJECTS, type) ?? refuse(1, '暂不支持在这里留言')
  const about = aboutLesson(subject, pkId) ?? refuse(1, '课程不存在')
  return { ...about, learners: readsOf(world, subject.find(pkId)!) }
}

function submit(call: Call) {
  const { world, fields } = call
  const { userId } = writer(call)
  const content = (fields.content ?? '').trim()
  const shortVideo = fields.shortVideoHomework === '1'
  const about = shortVideo ? aboutShortVideo(fields.pkId) : lessonOf(call)
  if (about.trainingId && !isOpen(progressOf(world, userId), campLessonOf(about.id)!)) refuse(1, '这节课还没有解锁')
  if (content.length < 15 || content.length > 5000) refuse(1, '留言请写15到5000字')
  const found = refusedWordsIn(content)
  if (found.length) {
    drafts(world).set(draftOf(call), { homeworkContent: content, sensitiveWord: found })
    refuseWords()
  }
  publishPost(world, {
    userId,
    forumId: FORUM.HOMEWORK,
    content,
    about,
    shortVideo,
    unlisted: fields.postRight === '0',
  })
  drafts(world).delete(draftOf(call))
  return true
}

const messageOf = ({ world }: Call, id: string) =>
  circle(world).posts.find(({ postId, state }) => postId === Number(id) && state !== 0) ?? refuse(1, '该留言已被删除')

function rowOf(call: Call, post: Post) {
  const { postId, userId, written, content, picked, state, likedBy } = post
  const { world, member } = call
  const author = memberById(world, userId)
  const remark = remarks(world).get(postId)
  return {
    homeworkId: postId,
    messageUserId: userId,
    headImgUrl: author?.headImgUrl,
    nickName: author?.nickName,
    writeTime: inMs(written),
    homeworkContent: content,
    isRecommend: picked === 1,
    shield: state === 0,
    teacherReplay: remark !== undefined,
    teacherContent: remark ?? '',
    messageUserIfBePraised: member && likedBy.has(member.userId) ? 1 : 0,
    messageUserBePraisedCount: likesOf(post),
    homeworkAdmin: isModerator(call),
  }
}
const orders: Record<string, (a: Post, b: Post) => number> = {
  recommend: (a, b) => b.picked - a.picked || b.written - a.written,
  asc: (a, b) => a.written - b.written,
  desc: (a, b) => b.written - a.written,
}

const moderate: Record<string, (message: Post, call: Call) => void> = {
  1: ({ postId }, { world, fields }) => {
    remarks(world).set(postId, fields.content?.trim() || refuse(1, '点评内容不能为空'))
  },
  2: (message, { world, me }) => featurePost(world, message, me().userId, true),
  3: (message, { world, me }) => featurePost(world, message, me().userId, false),
  4: hidePost,
}

function like(call: Call, id: string) {
  const { userId } = call.me()
  const message = messageOf(call, id)
  if (message.likedBy.has(userId)) refuse(1, '请勿重复操作')
  setLike(call.world, message, userId, true)
  return true
}

export default family({
  submitLesson: submit,
  selectHomeworkStaging: (call) => drafts(call.world).get(draftOf(call)) ?? null,
  saveOrUpdateHomeworkStaging: (call) => {
    const content = call.fields.content?.trim()
    if (content) drafts(call.world).set(draftOf(call), { homeworkContent: content, sensitiveWord: [] })
    else drafts(call.world).delete(draftOf(call))
    return true
  },

  getUserLeaveMessage: (call) => {
    const { pkId, type, order, currentPage, pageSize } = call.fields
    const resourceType = lookUp(SUBJECTS, type)?.resourceType
    const found = circle(call.world)
      .posts.filter(({ about, state }) => state !== 0 && about?.id === Number(pkId) && about.type === resourceType)
      .sort(lookUp(orders, order) ?? orders.desc)
    return {
      userMessageList: pageOf(found, currentPage, pageSize).map((post) => rowOf(call, post)),
      homeworkAdmin: isModerator(call),
    }
  },
  praiseLesson: (call) => like(call, call.fields.homeworkId),
  saveZarvicMessageLike: (call) => like(call, call.fields.messageId),
  getTeamHomeworkFunction: (call) => {
    call.me()
    if (!isModerator(call)) refuse(1, '您没有管理权限')
    const run = lookUp(moderate, call.fields.type) ?? refuse(1, '操作不存在')
    run(messageOf(call, call.fields.homeworkId), call)
    return true
  },
})
