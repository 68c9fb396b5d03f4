/**
 * Creates the `CommentTarget`s of a short video: one for comments on the video, and one for replies to a comment. They
 * tell the comment form how to send the text.
 */

import { requireData } from '@/apis/http'
import { FORUM_ID } from '@/apis/records/circle'
import { COMMENT_SORT } from '@/apis/records/videos'
import { getCommentReplies, shortVideoCommentList } from '@/apis/videos'
import {
  createPostCommentTarget,
  createLessonCommentTarget,
  throwIfCommentRejected,
  type CommentTarget,
} from '@/components/writing/commentTargets'
import { TEXTS_PER_PAGE } from '@/services/posts/publishedTexts'
import { getUserId } from '@/store/session'
import { toList } from '@/utils/lists'
import type { VideoContentType } from '../video'
import type { VideoComment } from './useComments'

export function createVideoTarget(videoId: number, contentType: VideoContentType): CommentTarget {
  async function loadLatestComments() {
    const response = await shortVideoCommentList({
      videoId,
      sortType: COMMENT_SORT.NEWEST_FIRST,
      pageNumber: 1,
      pageSize: TEXTS_PER_PAGE,
    })
    return toList(response?.shortVideoCommentList).map((comment) => ({
      id: comment.commentId,
      text: comment.content,
      isOwn: String(comment.userId) === String(getUserId()),
    }))
  }
  // The server stores comments on short videos in the same way as those on lessons.
  const target = createLessonCommentTarget(
    { pkId: videoId, type: contentType },
    {
      postRight: 1, // Also publishes the comment in the learning circle.
      shortVideoHomework: 1, // Says that `pkId` is the id of a short video.
    },
    loadLatestComments,
  )
  // For a short video, the server has accepted the comment only if the response has data other than `false`.
  return {
    ...target,
    async send(text, signal, draftId) {
      const response = await target.send(text, signal, draftId)
      throwIfCommentRejected(response)
      return requireData(response)
    },
  }
}

/**
 * Creates the target for replies to a comment. The server stores each comment on a video as a post in the forum for
 * homework, so a reply is sent as a comment on that post.
 */
export const createReplyTarget = ({ commentId }: VideoComment): CommentTarget => ({
  ...createPostCommentTarget({ postId: commentId, forumId: FORUM_ID.HOMEWORK }),
  async loadLatestComments() {
    const replies = toList(await getCommentReplies({ commentId }))
    return replies.map(({ replyId, replyContent, selfIdentity }) => ({
      id: replyId,
      text: replyContent,
      isOwn: selfIdentity,
    }))
  },
})
