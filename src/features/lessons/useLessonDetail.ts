import { computed } from 'vue'
import { usePage } from '@/navigation'
import { setPromoteId } from '@/services/promotion'
import { setSubTypeOfResource } from '@/services/studyTime'
import { usePostBoard } from './board/usePostBoard'
import type { LessonContext, LessonKind, LessonRecord } from './kinds/lessonKind'
import { useLessonActions } from './useLessonActions'
import { useLessonRequest } from './useLessonRequest'
import { useLessonShare } from './useLessonShare'
import { useReloadOnReturn } from './useReloadOnReturn'

interface LessonDetailOptions {
  /** With `false`, the lesson isn't loaded, because the page only leads to another one. */
  immediate?: boolean
  /** Runs before the user opens the page for writing, or a link in the text. */
  onBeforeLeave?(): unknown
}

/**
 * The state and the actions of a lesson's detail page. `LessonDetailPage` renders them:
 *
 *     const detail = useLessonDetail(articleKind)
 *     …
 *     <LessonDetailPage :detail="detail" />
 */
export function useLessonDetail<R extends LessonRecord>(
  kind: LessonKind<R>,
  { immediate, onBeforeLeave }: LessonDetailOptions = {},
) {
  const { query } = usePage()
  const id = kind.idParams.map((param) => query[param]).find(Boolean) ?? ''

  // If the query contains `entry`, the page itself has already stored how the user came to the lesson.
  if (!('entry' in query)) setSubTypeOfResource(id)
  setPromoteId(query.promoteId)

  const request = useLessonRequest(kind, { id, query }, immediate)
  const getContext = (): LessonContext<R> => ({ id, query, record: request.data.value })
  const lesson = computed(() => request.data.value && kind.toLesson(request.data.value))
  /** Missing if the messages about the lesson aren't posts. */
  const board = kind.posts && usePostBoard(id, kind.posts)

  const { expectNewMessages } = useReloadOnReturn({
    reloadLesson: request.reload,
    reloadMessages: () => board?.posts.reload(),
    alwaysReloadsLesson: kind.reloadsOnReturn,
  })

  return {
    id,
    kind,
    request,
    getContext,
    lesson,
    board,
    /** The type of the lesson in the player. Lists such as the favorites have types of their own, and pass them in the query. */
    itemType: kind.itemType && (Number(query.typeId) || kind.itemType),
    actions: useLessonActions({ kind, getContext, lesson, request, expectNewMessages, onBeforeLeave }),
    sharing: useLessonShare(kind, getContext, () => lesson.value),
    reload() {
      void request.reload()
      void board?.posts.reload()
    },
  }
}

export type LessonDetail<R extends LessonRecord> = ReturnType<typeof useLessonDetail<R>>
