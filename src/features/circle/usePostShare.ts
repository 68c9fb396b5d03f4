import type { MaybeRefOrGetter } from 'vue'
import type { CirclePost } from '@/apis/records/circle'
import { openPostPoster, toPostShareSubject } from '@/services/posts/share'
import { useShare, type ShareSubject } from '@/services/share'

/** The server's number for the share settings of the whole circle. */
export const CIRCLE_SHARE_TYPE = 27

/** Sharing for a page with a list of posts: the user can share the page itself and each post. */
export function usePostShare(pageSubject: MaybeRefOrGetter<ShareSubject>, shareType?: number) {
  const share = useShare(pageSubject, { type: shareType, makePicture: openPostPoster })

  /** `texts` replace the title and the text that the shared link would otherwise get from the post. */
  function sharePost(post: CirclePost, texts: Pick<CirclePost, 'shareTitle' | 'shareContent'> = {}) {
    const subject = toPostShareSubject(post)
    share.open({
      ...subject,
      title: texts.shareTitle || subject.title,
      content: texts.shareContent || subject.content,
    })
  }
  return { share, sharePost }
}
