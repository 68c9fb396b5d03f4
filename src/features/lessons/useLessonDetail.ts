import { computed } from 'vue'
import { setSubTypeOfResource as clearSourceOfOtherItems } from '@/apis/contentSource'
import { usePage, type Query } from '@/navigation'
import { setPromoter } from '@/services/promotion'
import { usePostBoard } from './board/usePostBoard'
import type { LessonContext, LessonKind, LessonRecord } from './kinds/lessonKind'
import { useLessonActions } from './useLessonActions'
import { useLessonRequest } from './useLessonRequest'
import { useLessonShare } from './useLessonShare'
import { useReloadOnReturn } from './useReloadOnReturn'

interface LessonDetailOptions {
  /** Whether to load the lesson. `false` if the page immediately opens another one, and never shows the lesson. */
  shouldLoad?: boolean
  /** Runs before the user opens the page for writing, or a link in the text. */
  onBeforeOpenPage?(): unknown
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
  { shouldLoad = true, onBeforeOpenPage }: LessonDetailOptions = {},
) {
  const { query } = usePage()
  const id = getLessonId(kind.idParams, query)

  // When the user writes about a lesson, the app also sends how they have found it. If the query contains `entry`, the
  // lesson is a gift, and the previous page has stored that.
  const isGift = 'entry' in query
  if (!isGift) clearSourceOfOtherItems(id)
  setPromoter(query.promoteId)

  const request = useLessonRequest(kind, { id, query }, shouldLoad)
  const getContext = (): LessonContext<R> => ({ id, query, record: request.data.value })
  const lesson = computed(() => {
    const record = request.data.value
    return record ? kind.toLesson(record) : undefined
  })
  /** The messages about the lesson, if they are posts of the learning circle. */
  const postBoard = kind.posts ? usePostBoard(id, kind.posts) : undefined

  // The lesson is loaded again by itself. Actions that may lead to new messages call `reloadMessagesOnReturn`.
  const { reloadMessagesOnReturn } = useReloadOnReturn({
    reloadLesson: request.reload,
    reloadMessages: () => postBoard?.posts.reload(),
    alwaysReloadsLesson: kind.reloadsOnReturn,
  })

  /** The lesson's type in the player. */
  function getItemType(): number | undefined {
    if (!kind.itemType) return undefined
    // Lists such as the favorites have types of their own, and pass them in the query.
    return Number(query.typeId) || kind.itemType
  }

  return {
    id,
    kind,
    request,
    getContext,
    lesson,
    postBoard,
    itemType: getItemType(),
    actions: useLessonActions({ kind, getContext, lesson, request, reloadMessagesOnReturn, onBeforeOpenPage }),
    sharing: useLessonShare({ kind, getContext, lesson }),
    reloadAll() {
      void request.reload()
      void postBoard?.posts.reload()
    },
  }
}

/** Returns the first id that the query contains. */
function getLessonId(idParams: string[], query: Query): string {
  for (const param of idParams) {
    const id = query[param]
    if (id) return id
  }
  return '' // The server then rejects the request for the lesson.
}

export type LessonDetail<R extends LessonRecord> = ReturnType<typeof useLessonDetail<R>>
