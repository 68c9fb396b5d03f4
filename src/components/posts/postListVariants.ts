import type { PinScope } from '@/services/posts/moderation'

/** What the posts of a list show, and what the user can do with them. */
export interface PostListFeatures {
  /** Shows a tag with the name of the post's forum. */
  showsForumTag?: boolean
  /** Shows to which lesson a homework post belongs. */
  showsLesson?: boolean
  /** A tap on an author's picture opens the author's page. */
  opensAuthors?: boolean
  /** Moderators can hide and feature posts. */
  canBeModerated?: boolean
  /** Moderators can also pin posts to the top of this list: the whole circle, or one of its forums. */
  pinScope?: PinScope
  /** Likes are reported to the running campaign, where they count as a task. */
  likesCountAsTasks?: boolean
}

export const postListVariants = {
  /** All posts of the circle. */
  circle: { showsForumTag: true, showsLesson: true, opensAuthors: true, canBeModerated: true, pinScope: 'circle' },
  /** The posts of one forum of the circle. */
  forum: { showsLesson: true, opensAuthors: true, canBeModerated: true, pinScope: 'forum' },
  /** The posts of one user. */
  member: { showsForumTag: true, showsLesson: true },
  /** The comments on a lesson. */
  lesson: { opensAuthors: true, canBeModerated: true, likesCountAsTasks: true },
} satisfies Record<string, PostListFeatures>
export type PostListVariant = keyof typeof postListVariants
