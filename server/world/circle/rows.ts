/*
 * Builds what the app receives about a post and about whoever is looking at it. `postRow` gathers
 * one row from the stored post, its writer, its forum and the counts from `posts.ts`, while
 * `since` and `isLiked` fill in what depends on the moment and on the caller. Nothing is stored or
 * changed here, so each row is worked out afresh.
 */
import type { CirclePost, CircleViewer } from '@/apis/records/circle'
import { isModerator, isMuted } from './conduct'
import { FORUM, forumOf } from './forums'
import { personOf } from './people'
import type { Post, Writing } from './post'
import { answersTo, likesOf } from './posts'
import type { Call, Said } from '../../core/family'
import { chinaTime, MINUTE } from '../../core/time'
import type { World } from '../../core/world'

/** Posts as lists show them, for the circle's feeds and for other subjects' lists. */

export const DEFAULT_SHARE_PICTURE = '/static/square/family-1.png'

/** "3分钟前", and from a week on the day. */
export function since(world: World, time: number): string {
  // Rounds down, so 150 minutes read as 2小时前; a time ahead of the world's clock falls under 刚刚.
  const minutes = Math.floor((world.now() - time) / MINUTE)
  if (minutes < 1) return '刚刚'
  if (minutes < 60) return `${minutes}分钟前`
  if (minutes < 24 * 60) return `${Math.floor(minutes / 60)}小时前`
  // 10,079 minutes still give 6天前; at 10,080 the date takes over.
  return minutes < 7 * 24 * 60 ? `${Math.floor(minutes / 24 / 60)}天前` : chinaTime(time).slice(5, 10)
}

/**
 * A guest is looked up as user 0, so a like kept under 0 would show as every guest's own.
 */
export const isLiked = ({ member }: Call, { likedBy }: Writing) => likedBy.has(member?.userId ?? 0)

/** What a post is called where it is shared. */
export const shareTitleOf = (author: string) => `${author}在学习圈的分享`

export function postRow(call: Call, post: Post): Said<CirclePost> {
  const { world } = call
  const { about, forumId } = post
  const author = personOf(world, post.userId)
  // May find nothing: the row then goes without name and colour, and `forHelp` falls back to 0.
  const forum = forumOf(forumId)
  // `replyCount` takes in comments and replies, `commentCount` comments alone: two comments with
  // three replies between them give 5 and 2. The preview takes the end of the list, where
  // `addComment` puts new ones.
  return {
    postId: post.postId,
    userId: post.userId,
    postUserName: author.nickName,
    postHeadUrl: author.headImgUrl,
    publishDate: since(world, post.written),
    postContent: post.content,
    postImageList: post.images,
    forumId,
    forumName: forum?.forumName,
    backgroundColor: forum?.backgroundColor,
    forHelp: forum?.forHelp ?? 0,
    picked: post.picked,
    postStatus: post.state,
    isPraise: Number(isLiked(call, post)),
    praiseCount: likesOf(post),
    replyCount: answersTo(post).length,
    commentCount: post.comments.length,
    shareCount: post.shares,
    selfCheckInfoId: forumId === FORUM.SELF_CHECK ? about?.id || undefined : undefined,
    postResourceVo: about && {
      resourceId: about.id,
      resourceType: about.type,
      resourceName: about.name,
      resourceNum: about.learners,
      trainingId: about.trainingId,
      resourceImg: about.picture,
      resourceShareImg: forumId === FORUM.HOMEWORK ? about.picture : undefined,
      subtypeOfResource: about.subtype ?? 1,
    },
    circlePostHomeCommentListVo: post.comments.slice(-2).map(({ commentId, userId, content }) => ({
      commentId,
      userName: personOf(world, userId).nickName,
      comment: content,
    })),
    shareTitle: shareTitleOf(author.nickName),
    shareContent: post.content,
    // The app adds these two itself.
    adminIdentity: undefined,
    shareMainImgUrl: undefined,
  }
}

export const viewerOf = (call: Call): Said<CircleViewer> => ({
  userId: call.member?.userId,
  userHeadUrl: call.member?.headImgUrl,
  adminIdentity: Number(isModerator(call)),
  isSilence: Number(isMuted(call)),
  defaultHeadImage: DEFAULT_SHARE_PICTURE,
})
