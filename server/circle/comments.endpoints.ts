import type { CircleComment, CirclePostDetail, CircleReply } from '@/apis/records/circle'
import { isModerator, isMuted, moderator, writer } from '../world/circle/conduct'
import { draftAt, passes } from './drafts'
import { followOf } from './follows'
import { FORUM, forumOf } from '../world/circle/forums'
import { personOf } from '../world/circle/people'
import type { Comment, Post, Reply, Writing } from '../world/circle/post'
import {
  commentOn,
  addReply,
  answersTo,
  commentOf,
  likesOf,
  postOf,
  removeComment,
  removeReply,
  replyOf,
  setLike,
} from '../world/circle/posts'
import { DEFAULT_SHARE_PICTURE, isLiked, shareTitleOf, since } from '../world/circle/rows'
import { tipsFor } from '../world/circle/tips'
import { family, pageOf, refuse, type Call, type Said } from '../core/family'
import { pieceOf } from '../world/lessons/content'

/** A post's own page, and what is written under it. Comments stand there as they came, replies the newest first. */

const PREVIEWS = 3
const LONGEST = 300
const COURSE = 1
const isMine = ({ member }: Call, { userId }: Writing) => userId === member?.userId

function thanks({ world, member }: Call, kind: string, id: number) {
  const tips = tipsFor(world, kind, id)
  return {
    gratitudeVOList: tips.map(({ userId }) => ({ userId, userImg: personOf(world, userId).headImgUrl })),
    alreadyGratitude: tips.some(({ userId }) => userId === member?.userId),
  }
}

const repliesTo = ({ replies }: Comment) => [...replies].reverse()

function replyRow(call: Call, reply: Reply): Said<CircleReply> {
  const { world } = call
  const { nickName, headImgUrl } = personOf(world, reply.userId)
  return {
    replyId: reply.replyId,
    fromUserId: reply.userId,
    fromNickname: nickName,
    replyHeadImgUrl: headImgUrl,
    toNickname: reply.toUserId ? personOf(world, reply.toUserId).nickName : undefined,
    replyType: reply.toUserId ? 2 : 1,
    replyContent: reply.content,
    replyFromNow: since(world, reply.written),
    isPraise: isLiked(call, reply),
    replyPraisedCount: likesOf(reply),
    isMyself: isMine(call, reply),
  }
}

function commentRow(call: Call, comment: Comment): Said<CircleComment> {
  const { nickName, headImgUrl } = personOf(call.world, comment.userId)
  return {
    commentId: comment.commentId,
    commentUserId: comment.userId,
    userName: nickName,
    userHead: headImgUrl,
    postTime: since(call.world, comment.written),
    comment: comment.content,
    isLike: isLiked(call, comment),
    likeNum: likesOf(comment),
    isMyself: isMine(call, comment),
    ...thanks(call, 'comment', comment.commentId),
    circleSecondCommentList: repliesTo(comment)
      .slice(0, PREVIEWS)
      .map((reply) => {
        const { replyId, replyType, fromNickname, toNickname } = replyRow(call, reply)
        return { replyId, replyType, userName: fromNickname, replyName: toNickname, comment: reply.content }
      }),
  }
}

type Behind = Pick<
  Said<CirclePostDetail>,
  'goalId' | 'learningPlanCateVO' | 'resourceId' | 'resourceType' | 'resourcePojo'
>
const NOTHING: Behind = {
  goalId: undefined,
  learningPlanCateVO: undefined,
  resourceId: undefined,
  resourceType: undefined,
  resourcePojo: undefined,
}
function behind({ about, forumId }: Post): Behind {
  if (!about) return NOTHING
  const { id, type, name, picture, learners, trainingId, subtype = 1 } = about
  if (forumId === FORUM.SMALL_TARGET) return { ...NOTHING, goalId: id, learningPlanCateVO: { name, lightImg: picture } }
  if (forumId !== FORUM.HOMEWORK) return NOTHING
  const columnName = (type === COURSE && pieceOf('course', id)?.columnName) || 'Velmora课堂'
  return {
    ...NOTHING,
    resourceId: id,
    resourceType: type,
    resourcePojo: {
      id,
      trainingId,
      curriculumName: name,
      columnName,
      columnShareImg: picture,
      resourceNum: learners,
      subtypeOfResource: subtype,
    },
  }
}

function details(call: Call): Said<CirclePostDetail> {
  const { world, member, fields } = call
  const post = postOf(world, fields.postId)
  const { nickName, headImgUrl } = personOf(world, post.userId)
  const forum = forumOf(post.forumId)
  const comments = pageOf(post.comments, fields.currentPage, fields.pageSize)
  return {
    theForum: forum?.forumName,
    backgroundColor: forum?.backgroundColor,
    forumId: post.forumId,
    forHelp: forum?.forHelp ?? 0,
    title: shareTitleOf(nickName),
    describe: post.content,
    postImage: post.images[0] ?? DEFAULT_SHARE_PICTURE,
    postUserId: post.userId,
    authorName: nickName,
    authorHead: headImgUrl,
    postTime: since(world, post.written),
    postContent: post.content,
    imageList: post.images,
    attentionType: isMine(call, post) ? 0 : followOf(world, member?.userId, post.userId) ? 1 : 2,
    isCaretaker: isModerator(call),
    isKeepSilence: isMuted(call),
    isLike: isLiked(call, post),
    praiseCount: likesOf(post),
    replyCount: answersTo(post).length,
    picked: post.picked,
    postStatus: post.state,
    // A check-in is nothing to pay for.
    gratitudeStatus: post.forumId === FORUM.SMALL_TARGET ? 0 : 1,
    attentionUseId: post.userId,
    ...thanks(call, 'post', post.postId),
    ...behind(post),
    circleCommentList: comments.map((comment) => commentRow(call, comment)),
  }
}

const commentPlace = ({ fields }: Call) => `comment ${fields.postId}`
const replyPlace = ({ fields }: Call) => `reply ${fields.commentId} ${fields.type} ${fields.replyId}`

/** Publishes a comment or reply, and answers whether it did: one with refused words stays its writer's draft. */
function write(call: Call, place: string, publish: (words: { userId: number; content: string }) => unknown) {
  const { userId } = writer(call)
  const content = call.fields.content?.trim() || refuse(1, '评论内容不能为空')
  if (content.length > LONGEST) refuse(1, '评论最多300字')
  if (!passes(call, place, content)) return false
  publish({ userId, content })
  return true
}

/** Its writer deletes (`type` 0), a moderator shields (1). */
function checkRemoval(call: Call, what: Writing) {
  if (call.fields.type === '1') moderator(call)
  else if (what.userId !== call.me().userId) refuse(1, '只能删除自己的评论')
}

const askedComment = ({ world, fields }: Call) => commentOf(world, fields.commentId, fields.postId)

export default family({
  postDetails: details,
  commentDetail: (call) => {
    const { comment } = askedComment(call)
    const { nickName, headImgUrl } = personOf(call.world, comment.userId)
    return {
      userId: comment.userId,
      nickname: nickName,
      headImgUrl,
      commentContent: comment.content,
      commentFromNow: since(call.world, comment.written),
      isPraise: isLiked(call, comment),
      commentPraisedCount: likesOf(comment),
      isMyself: isMine(call, comment),
      isAdmin: isModerator(call),
      isMute: isMuted(call),
      list: pageOf(repliesTo(comment), call.fields.currentPage, call.fields.pageSize).map((one) => replyRow(call, one)),
    }
  },

  getPostCommentDraft: (call) => draftAt(call, commentPlace(call)),
  getReplyCommentDraft: (call) => draftAt(call, replyPlace(call)),
  postComment: (call) => {
    const post = postOf(call.world, call.fields.postId)
    return write(call, commentPlace(call), (words) => commentOn(call.world, post, words))
  },
  replyComment: (call) => {
    const { comment } = askedComment(call)
    const toUserId = call.fields.type === '2' ? replyOf([comment], call.fields.replyId).userId : undefined
    return write(call, replyPlace(call), (words) => addReply(call.world, comment, { ...words, toUserId }))
  },

  commentLike: (call) => {
    const { world, me, fields } = call
    const { comment } = askedComment(call)
    setLike(world, fields.replyId ? replyOf([comment], fields.replyId) : comment, me().userId, fields.state === 'true')
    return true
  },

  deleteCircleReply: (call) => {
    const { post, comment } = askedComment(call)
    checkRemoval(call, comment)
    removeComment(post, comment)
    return true
  },
  deleteSecondComment: (call) => {
    const post = postOf(call.world, call.fields.postId)
    const reply = replyOf(post.comments, call.fields.replyId)
    checkRemoval(call, reply)
    removeReply(post, reply)
    return true
  },
})
