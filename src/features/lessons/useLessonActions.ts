import type { Ref } from 'vue'
import type { MaybeId } from '@/apis/records/common'
import type { RequestState } from '@/composables'
import { push, replace, type Params } from '@/navigation'
import { toast } from '@/platform/feedback'
import { followLink } from '@/services/links'
import { upStudentTime } from '@/services/studyTime'
import { useWriteAction } from './board/useWriteAction'
import type { Lesson } from './kinds/lesson'
import type { LessonContext, LessonKind, LessonRecord } from './kinds/lessonKind'
import { useFavorite } from './useFavorite'

interface LessonActionsOptions<R extends LessonRecord> {
  kind: LessonKind<R>
  /** Called by each action, because the record may have been loaded since. */
  getContext(): LessonContext<R>
  lesson: Readonly<Ref<Lesson | undefined>>
  request: RequestState<R>
  /** Makes the page load its messages again when the user returns to it. */
  reloadMessagesOnReturn(): void
  /** Runs before one of these actions opens a page above the lesson. */
  onBeforeOpenPage?(): unknown
}

/** What users can do on the detail page of a lesson. */
export function useLessonActions<R extends LessonRecord>({
  kind,
  getContext,
  lesson,
  request,
  reloadMessagesOnReturn,
  onBeforeOpenPage,
}: LessonActionsOptions<R>) {
  const { id } = getContext()

  /** Opens another page. When the user returns, the messages are loaded again. */
  function openPage(path: string, params: Params) {
    onBeforeOpenPage?.()
    reloadMessagesOnReturn()
    return push(path, params)
  }

  /**
   * Opens a link in the text of the lesson. Such links lead to other content, so the messages about this lesson needn't
   * be loaded again.
   */
  function openLink(link: string) {
    onBeforeOpenPage?.()
    return followLink(link)
  }

  /** Opens the previous or the next lesson in place of this one. */
  function openNeighbor(neighborId: MaybeId) {
    const hasNeighbor = Number(neighborId) > 0 // At the ends of the list, the id is missing, empty or 0.
    if (!hasNeighbor) {
      toast('已经是最后一篇了') // The app says this at both ends of the list.
      return
    }
    const [idParam] = kind.idParams // Only links from elsewhere use the other names.
    const otherParams = kind.getNeighborParams?.(getContext())
    void replace(kind.path, { [idParam]: neighborId, ...otherParams })
  }

  const writeMessage = useWriteAction({
    title: kind.writePage.title,
    isPhoneOptional: kind.writePage.isPhoneOptional,
    isBlacklisted: () => lesson.value?.isUserBlacklisted,
    openWritePage() {
      const { type, getParams } = kind.writePage
      return openPage('pages/home/replyMessage/replyMessage', { id, type, ...getParams?.(getContext()) })
    },
  })

  const favorite = useFavorite({
    id,
    type: kind.favoriteType,
    getLesson: () => lesson.value,
    lessonRequest: request,
  })

  /** Tells the server that the user has studied the lesson. */
  function reportStudied() {
    if (kind.studyReportType) void upStudentTime(id, kind.studyReportType)
  }

  return { openPage, openLink, openNeighbor, writeMessage, favorite, reportStudied }
}
