import { requireData } from '@/apis/http'
import { FORUM_ID } from '@/apis/records/circle'
import { newShortVideoReplyList, shortVideoCommentList } from '@/apis/videos'
import {
  createPostCommentTarget,
  createLessonCommentTarget,
  throwIfCommentRejected,
  type CommentTarget,
} from '@/components/writing/commentTargets'
import { TEXTS_PER_PAGE } from '@/services/posts/submittedTexts'
import { getUserId } from '@/store/session'
import { toList } from '@/utils/lists'
import type { PagerFeatures, VideoContentType } from '../video'
import { NEWEST_FIRST, type Comment } from './useComments'

export interface CommentedVideo {
  videoId: number
  contentType: VideoContentType
  blacklistSource: PagerFeatures['blacklistSource']
}

/** For a comment on the video itself. */
export function createVideoTarget({ videoId, contentType }: CommentedVideo): CommentTarget {
  async function loadLatestComments() {
    const response = await shortVideoCommentList({
      videoId,
      sortType: NEWEST_FIRST.sortType,
      pageNumber: 1,
      pageSize: TEXTS_PER_PAGE,
    })
    return toList(response?.shortVideoCommentList).map((comment) => ({
      id: comment.commentId,
      text: comment.content,
      isOwn: String(comment.userId) === String(getUserId()),
    }))
  }
  const target = createLessonCommentTarget(
    { pkId: videoId, type: contentType },
    // The server also publishes the comment in the learning circle (`postRight`).
    { postRight: 1, shortVideoHomework: 1 },
    loadLatestComments,
  )
  return {
    ...target,
    async send(text, signal, draftId) {
      const response = await target.send(text, signal, draftId)
      return requireData(throwIfCommentRejected(response))
    },
  }
}

/** For a reply to a comment. */
export const createReplyTarget = ({ commentId }: Comment): CommentTarget => ({
  ...createPostCommentTarget({ postId: commentId, forumId: FORUM_ID.HOMEWORK }),
  async loadLatestComments() {
    const replies = toList(await newShortVideoReplyList({ commentId }))
    return replies.map(({ replyId, replyContent, selfIdentity }) => ({
      id: replyId,
      text: replyContent,
      isOwn: selfIdentity,
    }))
  },
})
