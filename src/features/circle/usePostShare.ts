import type { MaybeRefOrGetter } from 'vue'
import type { CirclePost } from '@/apis/records/circle'
import { openPostPoster, toPostShareSubject } from '@/services/posts/share'
import { useShare, type ShareSubject } from '@/services/share'

/** The `type` under which the server has the title, text and logo for sharing the whole circle. */
export const CIRCLE_SHARE_TYPE = 27

/**
 * Shares posts, and the page that shows them. `pageSubject` is shared when the user shares the page itself, and
 * `shareType` says which of the server's share settings replace what the subject lacks.
 */
export function usePostShare(pageSubject: MaybeRefOrGetter<ShareSubject>, shareType?: number) {
  const share = useShare(pageSubject, { type: shareType, onMakePicture: openPostPoster })

  /** Shares one of the posts. A `title` or `content` that isn't empty replaces the one that every post gets. */
  function sharePost(post: CirclePost, { title, content }: Pick<ShareSubject, 'title' | 'content'> = {}) {
    const subject = toPostShareSubject(post)
    share.open({ ...subject, title: title || subject.title, content: content || subject.content })
  }
  return { share, sharePost }
}
