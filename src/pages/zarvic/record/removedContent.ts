/** Recognizes the server's errors for homework, comments and replies that were deleted or hidden. */

import { RequestError } from '@/apis/http'
import { CIRCLE_ERROR } from '@/apis/records/circle'

export const COMMENT_REMOVED = '原评论已删除或不可查看'
const HOMEWORK_REMOVED = '作业已删除或不可查看'

/** Returns the server's code of an error, or 0 if there is none. */
export const getServerCode = (error: unknown) => (error instanceof RequestError && error.code) || 0

/**
 * Returns the message for a page whose content was removed. Empty for all other errors, and also if only a reply was
 * removed, because the page can still show the others.
 */
export function getRemovedMessage(error: unknown): string {
  switch (getServerCode(error)) {
    case CIRCLE_ERROR.NOT_FOUND:
    case CIRCLE_ERROR.POST_GONE:
      return HOMEWORK_REMOVED
    case CIRCLE_ERROR.COMMENT_GONE:
      return COMMENT_REMOVED
    default:
      return ''
  }
}

export const isReplyRemoved = (error: unknown) => getServerCode(error) === CIRCLE_ERROR.REPLY_GONE

export const isAnythingRemoved = (error: unknown) => isReplyRemoved(error) || getRemovedMessage(error) !== ''
