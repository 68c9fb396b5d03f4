import type { PinScope } from '@/services/posts/moderation'

/** What the posts of a list show, and what the user can do with them. */
export interface PostListFeatures {
  /** Whether each post has a tag with the name of its forum. */
  showsForumTag?: boolean
  /** Whether a homework post shows the lesson to which it belongs. */
  showsLesson?: boolean
  /** Whether a tap on an author's picture opens the author's page. */
  opensAuthors?: boolean
  /** Whether moderators can hide and feature posts. */
  canBeModerated?: boolean
  /** Where moderators can pin posts to the top: in the whole circle, or in one of its forums. Missing if they can't. */
  pinScope?: PinScope
  /** Whether likes are reported to the running campaign, where they count as a task. */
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
