/** Fields that several endpoints send in the same form, for posts, comments and replies. */

import type { Database } from '../../core/database'
import type { Call } from '../../core/endpoints'
import { formatChinaTime, MINUTE } from '../../core/time'
import { findForum } from './forums'
import type { Post, PostTopic, UserText } from './post'

/** Returns a text such as `3分钟前`, or the date `03-05` for times that are more than a week ago. */
export function formatTimeAgo(db: Database, time: number): string {
  const minutes = Math.floor((db.now() - time) / MINUTE)
  const hours = Math.floor(minutes / 60)
  const days = Math.floor(hours / 24)
  if (minutes < 1) return '刚刚'
  if (hours < 1) return `${minutes}分钟前`
  if (days < 1) return `${hours}小时前`
  if (days < 7) return `${days}天前`
  return formatChinaTime(time).slice(5, 10) // The month and day of `2024-03-05 19:30:00`.
}

export const isLikedByViewer = ({ user }: Call, { likedBy }: UserText) => Boolean(user && likedBy.has(user.userId))

/** The fields of a post that depend on its forum. */
export function getForumFields({ forumId }: Post) {
  const forum = findForum(forumId)
  return { backgroundColor: forum?.backgroundColor, forHelp: Number(forum?.isForHelp ?? false) }
}

/** Below a post about a lesson, the app shows a card with that lesson, unless the subtype is `WITHOUT_CARD`. */
const LESSON_SUBTYPE = { DEFAULT: 1, WITHOUT_CARD: 10 }
export const getLessonSubtype = ({ hidesCard }: PostTopic) =>
  hidesCard ? LESSON_SUBTYPE.WITHOUT_CARD : LESSON_SUBTYPE.DEFAULT

// For sharing a post

export const createShareTitle = (author: string) => `${author}在学习圈的分享`

/** The picture of shared posts that have none of their own. */
export const DEFAULT_SHARE_PICTURE = '/static/square/family-1.png'
