import type { Ref } from 'vue'
import type { CirclePost } from '@/apis/records/circle'
import { openPostPoster, toPostShareSubject } from '@/services/posts/share'
import { useShare } from '@/services/share'
import type { Lesson } from './kinds/lesson'
import type { LessonContext, LessonKind, LessonRecord } from './kinds/lessonKind'

interface LessonShareOptions<R extends LessonRecord> {
  kind: LessonKind<R>
  getContext(): LessonContext<R>
  lesson: Readonly<Ref<Lesson | undefined>>
}

/** The share sheet of a lesson's page, with which users share the lesson or a post about it. */
export function useLessonShare<R extends LessonRecord>({ kind, getContext, lesson }: LessonShareOptions<R>) {
  /** The title bar's share button opens this sheet for the lesson. */
  const share = useShare(() => ({ ...kind.getShareTarget(getContext()), ...lesson.value?.sharePreview }), {
    type: kind.shareType,
    onMakePicture: openPostPoster,
  })

  /** Opens the share sheet for a post about the lesson. The server also counts this as a share of the lesson. */
  function sharePost(post: CirclePost) {
    share.open({
      ...toPostShareSubject(post),
      title: lesson.value?.sharePreview?.title,
      resource: kind.getShareTarget(getContext()).resource,
    })
  }

  return { share, sharePost }
}
