import type { CirclePost } from '@/apis/records/circle'
import { openPostPoster, postSubject } from '@/services/posts/share'
import { useShare } from '@/services/share'
import type { DetailKind, Opened, Shelved } from './kinds/kind'
import type { Lesson } from './kinds/lesson'

/** Shares a lesson from the title bar, or one of the messages under it, which can also become a poster. */
export function useLessonShare<R extends Shelved>(
  kind: DetailKind<R>,
  opened: () => Opened<R>,
  lesson: () => Lesson | undefined,
) {
  const share = useShare(() => ({ ...kind.shared(opened()), ...lesson()?.words }), {
    type: kind.shareType,
    makePicture: openPostPoster,
  })
  const sharePost = (post: CirclePost) =>
    share.open({ ...postSubject(post), title: lesson()?.words?.title, resource: kind.shared(opened()).resource })
  return { share, sharePost }
}
