import type { CirclePost } from '@/apis/records/circle'
import { openPostPoster, toPostShareSubject } from '@/services/posts/share'
import { useShare } from '@/services/share'
import type { Lesson } from './kinds/lesson'
import type { LessonContext, LessonKind, LessonRecord } from './kinds/lessonKind'

/** Lets the user share the lesson by the title bar's button, and the messages about it, also as a poster. */
export function useLessonShare<R extends LessonRecord>(
  kind: LessonKind<R>,
  getContext: () => LessonContext<R>,
  getLesson: () => Lesson | undefined,
) {
  const share = useShare(() => ({ ...kind.getShareTarget(getContext()), ...getLesson()?.shareTexts }), {
    type: kind.shareType,
    makePicture: openPostPoster,
  })

  function sharePost(post: CirclePost) {
    share.open({
      ...toPostShareSubject(post),
      title: getLesson()?.shareTexts?.title,
      resource: kind.getShareTarget(getContext()).resource,
    })
  }

  return { share, sharePost }
}
