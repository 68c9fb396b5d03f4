import { moderator, refuseWords, writer } from '../world/circle/conduct'
import { draftAt, keepDraft, passes } from './drafts'
import { FORUM, forumOf } from '../world/circle/forums'
import { circle, deletePost, featurePost, GONE, hidePost, postOf, publishPost, setLike } from '../world/circle/posts'
import { family, refuse, type Call } from '../core/family'

/** Publishing a post, and what is done to it afterwards. */

const LIKED = 30006
const NOT_LIKED = 30007
const LONGEST = 10_000
const MOST_PICTURES = 9
const WRITER = 'post'

const askedPost = ({ world, fields }: Call) => postOf(world, fields.postId)
function moderated(call: Call) {
  moderator(call)
  return askedPost(call)
}

/** What is stuck where a post is to be stuck: in a forum, or without one in the whole circle. */
const stuckIn = ({ world, fields }: Call) =>
  circle(world).posts.filter((post) =>
    fields.forumId ? post.state === 2 && post.forumId === Number(fields.forumId) : post.state === 4,
  )

function publish(call: Call, content: string) {
  const { world, me, fields } = call
  const { forumId } = forumOf(fields.forumId) ?? refuse(GONE.FOR_GOOD, '该版块已关闭')
  const images = (fields.imgList ?? '').split(',').filter(Boolean)
  if (images.length > MOST_PICTURES) refuse(1, '最多上传9张图片')
  if (!images.length && (forumId === FORUM.DIET || forumId === FORUM.SMALL_TARGET)) refuse(1, '请至少添加一张图片')
  if (!content && (!images.length || forumId === FORUM.SELF_CHECK)) refuse(1, '请输入内容')
  if (!passes(call, WRITER, content)) refuseWords()
  publishPost(world, { userId: me().userId, forumId, content, images })
}

export default family({
  getLearningCircleDraft: (call) => draftAt(call, WRITER),
  saveLearningCircle: (call) => {
    writer(call)
    const content = (call.fields.content ?? '').replaceAll('\r\n', '\n').trim()
    if (content.length > LONGEST) refuse(1, '最多输入10000字')
    if (call.fields.state === 'true') publish(call, content)
    else keepDraft(call, WRITER, content)
  },
  deleteCirclePost: (call) => {
    const { userId } = call.me()
    const post = askedPost(call)
    const permission = post.userId === userId
    if (permission) deletePost(call.world, post)
    return { permission }
  },

  postLike: (call) => {
    const { userId } = call.me()
    const post = askedPost(call)
    const like = call.fields.isPraise === '1'
    if (like === post.likedBy.has(userId)) refuse(like ? LIKED : NOT_LIKED, like ? '您已经赞过了' : '您已取消点赞')
    setLike(call.world, post, userId, like)
  },
  postShareCountAdd: (call) => {
    askedPost(call).shares++
  },

  whetherExistTop: (call) => stuckIn(call).length > 0,
  operationTop: (call) => {
    const post = moderated(call)
    const { type, forumId } = call.fields
    if (type === '1') for (const old of stuckIn(call)) old.state = 1
    post.state = type !== '1' ? 1 : forumId ? 2 : 4
  },
  postChoicenessOperate: (call) => featurePost(call.world, moderated(call), call.me().userId, call.fields.type === '1'),
  operationPost: (call) => hidePost(moderated(call)),
})
