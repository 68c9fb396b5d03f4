/*
 * Handles the messages that members leave under lessons: drafts, submission, listing, likes and
 * moderation. Messages are ordinary posts of the circle, tied to their lesson by the id and
 * resource type in `about`, which submission writes and the list filters on. Drafts and teachers'
 * remarks are kept apart from the posts, in maps of their own. A message with state 0 is hidden
 * from the list and from every later action here.
 */
import { pieceOf, readsOf, type Kind } from './content'
import { members } from '../core/members'
import type { Post } from '../circle/post'
import { circle } from '../circle/posts'
import { family, lookUp, pageOf, refuse, type Call } from '../core/family'
import { slice } from '../core/world'
import { silenced } from '../share/share.endpoints'

/** What members write under a lesson. It stands in the learning circle, too, in the homework's own forum. */

const FORUM = 8
const REFUSED_WORDS = 370042
/** Nobody may advertise, or promise a cure. */
const WORDS = ['加微信', '加我微信', '扫码领', '兼职', '刷单', '代写', '包治百病', '根治', '特效药', '稳赚']

interface Draft {
  homeworkContent: string
  sensitiveWord: string[]
}
const drafts = slice(() => new Map<string, Draft>())
/**
 * The key holds the requested type as sent, so `article` and `excellentArticle` have separate
 * drafts for the same id, although their messages share resource type 2.
 */
const draftOf = ({ me, fields: { pkId, type } }: Call) => `${me().userId} ${type} ${pkId}`

/** What a teacher wrote about a message. */
const remarks = slice(() => new Map<number, string>())

const KINDS: Record<string, [kind: Kind, resourceType: number]> = {
  course: ['course', 1],
  article: ['article', 2],
  excellentArticle: ['article', 2],
  video: ['video', 4],
  publicLecture: ['publicLecture', 5],
}
function lessonOf(call: Call) {
  const { pkId, type } = call.fields
  const [kind, resourceType] = lookUp(KINDS, type) ?? refuse(1, '暂不支持在这里留言')
  const piece = pieceOf(kind, pkId) ?? refuse(1, '课程不存在')
  return {
    type: resourceType,
    id: piece.id,
    name: piece.title,
    picture: piece.cover,
    learners: readsOf(call.world, piece),
  }
}

function submit(call: Call) {
  const { world, me, fields } = call
  const { userId } = me()
  const content = (fields.content ?? '').trim()
  const about = lessonOf(call)
  if (silenced(world).has(userId)) refuse(1, '您已被管理员拉黑，无法进行留言')
  // The length is taken after trimming, and both limits are accepted: 15 characters pass, 14
  // don't.
  if (content.length < 15 || content.length > 5000) refuse(1, '留言请写15到5000字')
  const found = WORDS.filter((word) => content.includes(word))
  if (found.length) {
    // The draft has to be stored before the refusal, which ends the request. The member can then
    // load the text again, together with the words that were found in it.
    drafts(world).set(draftOf(call), { homeworkContent: content, sensitiveWord: found })
    refuse(REFUSED_WORDS, '内容中有不合适的词语，请修改后再提交')
  }
  circle(world).posts.push({
    postId: world.id(),
    userId,
    forumId: FORUM,
    written: world.now(),
    content,
    images: [],
    picked: 0,
    state: 1,
    likes: 0,
    likedBy: new Set(),
    shares: 0,
    comments: [],
    about,
  })
  drafts(world).delete(draftOf(call))
  return true
}

/**
 * Hidden messages count as deleted here, so they can't be liked, remarked on or picked.
 */
const messageOf = ({ world }: Call, id: string) =>
  circle(world).posts.find(({ postId, state }) => postId === Number(id) && state !== 0) ?? refuse(1, '该留言已被删除')
const looksAfter = ({ world, member }: Call) => member !== undefined && circle(world).moderators.has(member.userId)

/**
 * The number of likes is the stored count plus the members in `likedBy`: 4 and 2 give 6.
 */
function rowOf(call: Call, { postId, userId, written, content, picked, state, likes, likedBy }: Post) {
  const { world, member } = call
  const author = members(world).all.find((one) => one.userId === userId)
  const remark = remarks(world).get(postId)
  return {
    homeworkId: postId,
    messageUserId: userId,
    headImgUrl: author?.headImgUrl,
    nickName: author?.nickName,
    writeTime: written,
    homeworkContent: content,
    isRecommend: picked === 1,
    shield: state === 0,
    teacherReplay: remark !== undefined,
    teacherContent: remark ?? '',
    messageUserIfBePraised: member && likedBy.has(member.userId) ? 1 : 0,
    messageUserBePraisedCount: likes + likedBy.size,
    homeworkAdmin: looksAfter(call),
  }
}
const orders: Record<string, (a: Post, b: Post) => number> = {
  // Picked messages (1) come before the others (0), and the newest comes first within each group.
  recommend: (a, b) => b.picked - a.picked || b.written - a.written,
  asc: (a, b) => a.written - b.written,
  desc: (a, b) => b.written - a.written,
}

const moderate: Record<string, (message: Post, call: Call) => void> = {
  1: ({ postId }, { world, fields }) => {
    // The refusal of a blank remark happens before `set` runs, so an earlier remark stays.
    remarks(world).set(postId, fields.content?.trim() || refuse(1, '点评内容不能为空'))
  },
  2: (message) => {
    message.picked = 1
  },
  3: (message) => {
    message.picked = 0
  },
  4: (message) => {
    // The post stays in the circle's array, and only its state changes.
    message.state = 0
  },
}

function like(call: Call, id: string) {
  const { userId } = call.me()
  const { likedBy } = messageOf(call, id)
  if (likedBy.has(userId)) refuse(1, '您已经赞过了')
  likedBy.add(userId)
  return true
}

export default family({
  submitLesson: submit,
  selectHomeworkStaging: (call) => drafts(call.world).get(draftOf(call)) ?? null,
  saveOrUpdateHomeworkStaging: (call) => {
    const content = call.fields.content?.trim() || refuse(1, '请输入内容后再保存草稿')
    // This replaces the previous draft, along with any words found in it.
    drafts(call.world).set(draftOf(call), { homeworkContent: content, sensitiveWord: [] })
    return true
  },

  getUserLeaveMessage: (call) => {
    const { pkId, type, order, currentPage, pageSize } = call.fields
    // An unknown type isn't refused here, unlike on submission. It gives undefined, which matches
    // no resource type, so the list is empty.
    const resourceType = lookUp(KINDS, type)?.[1]
    // `filter` makes a new array, so sorting it leaves the order of the circle's posts alone.
    // Unknown orders sort by newest.
    const found = circle(call.world)
      .posts.filter(({ about, state }) => state !== 0 && about?.id === Number(pkId) && about.type === resourceType)
      .sort(lookUp(orders, order) ?? orders.desc)
    return { userMessageList: pageOf(found, currentPage, pageSize).map((post) => rowOf(call, post)) }
  },
  praiseLesson: (call) => like(call, call.fields.homeworkId),
  saveZarvicMessageLike: (call) => like(call, call.fields.messageId),
  getTeamHomeworkFunction: (call) => {
    call.me()
    // The right to moderate is checked before the action and the message are looked up, so other
    // members learn nothing about either.
    if (!looksAfter(call)) refuse(1, '您没有管理权限')
    const run = lookUp(moderate, call.fields.type) ?? refuse(1, '操作不存在')
    run(messageOf(call, call.fields.homeworkId), call)
    return true
  },
})
