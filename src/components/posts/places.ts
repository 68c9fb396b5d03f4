import type { StickyPlace } from '@/services/posts/operations'

/** Where a post list stands decides what its posts show and offer. */
export interface PostPlace {
  /** The tag with the forum's name. */
  tag?: boolean
  /** The lesson behind a piece of homework. */
  lesson?: boolean
  /** A tap on an avatar opens its member. */
  authors?: boolean
  /** Moderators may shield and pick; where posts can be put in front, that too. */
  moderated?: boolean
  sticky?: StickyPlace
  /** A like here is a task of the running campaign. */
  likesAreTasks?: boolean
}

export const places = {
  circle: { tag: true, lesson: true, authors: true, moderated: true, sticky: 'circle' },
  forum: { lesson: true, authors: true, moderated: true, sticky: 'forum' },
  member: { tag: true, lesson: true },
  /** The messages under a lesson, which needn't name itself. */
  lesson: { authors: true, moderated: true, likesAreTasks: true },
} satisfies Record<string, PostPlace>
export type PostPlaceName = keyof typeof places
