import type { MaybeRefOrGetter } from 'vue'
import type { CirclePost } from '@/apis/records/circle'
import { openPostPoster, postSubject } from '@/services/posts/share'
import { useShare, type ShareSubject } from '@/services/share'

/** The share settings of the circle as a whole. */
export const CIRCLE_SHARE = 27

/** Sharing on a page with a list of posts: the page itself, and each of its rows. */
export function usePostShare(ofPage: MaybeRefOrGetter<ShareSubject>, type?: number) {
  const share = useShare(ofPage, { type, makePicture: openPostPoster })
  function sharePost(post: CirclePost, own: Pick<CirclePost, 'shareTitle' | 'shareContent'> = {}) {
    const subject = postSubject(post)
    share.open({ ...subject, title: own.shareTitle || subject.title, content: own.shareContent || subject.content })
  }
  return { share, sharePost }
}
