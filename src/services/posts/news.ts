import { onScopeDispose } from 'vue'
import type { CirclePost } from '@/apis/records/circle'
import { countAfterLike } from './post'

/**
 * What happened to a post, wherever that was: on its own page, in a list, in a comment box. The same post may stand in
 * several lists at once, on pages that lie below, and each of them listens.
 */
export interface PostNews {
  /** Deleted or shielded. */
  gone?: true
  /** The viewer likes it now, or no longer does. */
  liked?: boolean
  /** So many comments and replies more; fewer below 0. */
  comments?: number
  /** The comment that went; it may stand below the post. */
  without?: number
  /** How it stands after a moderator was there. */
  standing?: Partial<Pick<CirclePost, 'postStatus' | 'picked'>>
}

type Listener = (postId: number, news: PostNews) => void
const listeners = new Set<Listener>()

export function tellOfPost(postId: number, news: PostNews) {
  for (const heard of listeners) heard(postId, news)
}

export function onPostNews(heard: Listener) {
  listeners.add(heard)
  onScopeDispose(() => listeners.delete(heard))
}

/** What the news changes in a list's row. */
export const changedBy = ({ liked, comments, without, standing }: PostNews, post: CirclePost): Partial<CirclePost> => ({
  ...standing,
  ...(liked !== undefined && {
    isPraise: liked,
    praiseCount: countAfterLike(post.praiseCount, post.isPraise, liked),
  }),
  ...(comments && { replyCount: Math.max(0, post.replyCount + comments) }),
  ...(without && {
    circlePostHomeCommentListVo: post.circlePostHomeCommentListVo?.filter(({ commentId }) => commentId !== without),
  }),
})
