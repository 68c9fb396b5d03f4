import type { Ref } from 'vue'
import type { MaybeId } from '@/apis/records/common'
import type { RequestState } from '@/composables'
import { push, replace, type Params } from '@/navigation'
import { toast } from '@/platform/feedback'
import { goLinkUrl } from '@/services/links'
import { upStudentTime } from '@/services/studyTime'
import { useWriteAction } from './board/useWriteAction'
import type { Lesson } from './kinds/lesson'
import type { LessonContext, LessonKind, LessonRecord } from './kinds/lessonKind'
import { useFavorite } from './useFavorite'

interface LessonActionsOptions<R extends LessonRecord> {
  kind: LessonKind<R>
  getContext(): LessonContext<R>
  lesson: Readonly<Ref<Lesson | undefined>>
  request: RequestState<R>
  /** Runs before a page opens on which the user can write messages. */
  expectNewMessages(): void
  /** Runs before the user opens the page for writing, or a link in the text. */
  onBeforeLeave?(): unknown
}

/** What users can do on the detail page of a lesson. */
export function useLessonActions<R extends LessonRecord>({
  kind,
  getContext,
  lesson,
  request,
  expectNewMessages,
  onBeforeLeave,
}: LessonActionsOptions<R>) {
  const { id } = getContext()

  /** Opens another page. When the user returns, the messages are loaded again. */
  function openPage(path: string, params: Params) {
    expectNewMessages()
    return push(path, params)
  }

  function openLink(link: string) {
    onBeforeLeave?.()
    return goLinkUrl(link)
  }

  /** Opens the previous or the next lesson in place of this one. */
  function openNeighbor(neighborId: MaybeId) {
    if (!Number(neighborId)) {
      toast('已经是最后一篇了')
      return
    }
    void replace(kind.path, { [kind.idParams[0]]: neighborId, ...kind.getNeighborParams?.(getContext()) })
  }

  const write = useWriteAction({
    title: kind.writePage.title,
    isPhoneOptional: kind.writePage.isPhoneOptional,
    isBlacklisted: () => lesson.value?.isBlacklisted,
    openPage() {
      onBeforeLeave?.()
      const { type, getParams } = kind.writePage
      return openPage('pages/home/replyMessage/replyMessage', { id, type, ...getParams?.(getContext()) })
    },
  })

  /** Tells the server that the user has read the lesson down to the messages. */
  function reportStudied() {
    if (kind.studyKind) void upStudentTime(id, kind.studyKind)
  }

  return {
    openPage,
    openLink,
    openNeighbor,
    write,
    favorite: useFavorite({ id, type: kind.favoriteType }, () => lesson.value, request),
    reportStudied,
  }
}
