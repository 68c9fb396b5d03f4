import type { CirclePost } from '@/apis/records/circle'
import { openPostPoster, toPostShareSubject } from '@/services/posts/share'
import { useShare } from '@/services/share'
import type { Lesson } from './kinds/lesson'
import type { LessonContext, LessonKind, LessonRecord } from './kinds/lessonKind'

/** The share sheet of a lesson's page, on which users share the lesson or a post about it. */
export function useLessonShare<R extends LessonRecord>(
  kind: LessonKind<R>,
  getContext: () => LessonContext<R>,
  getLesson: () => Lesson | undefined,
) {
  /** The title bar's share button opens this sheet for the lesson. */
  const share = useShare(() => ({ ...kind.getShareTarget(getContext()), ...getLesson()?.shareTexts }), {
    type: kind.shareType,
    makePicture: openPostPoster,
  })

  /** Opens the share sheet for a post about the lesson. The server counts the share for the lesson. */
  function sharePost(post: CirclePost) {
    share.open({
      ...toPostShareSubject(post),
      title: getLesson()?.shareTexts?.title,
      resource: kind.getShareTarget(getContext()).resource,
    })
  }

  return { share, sharePost }
}
