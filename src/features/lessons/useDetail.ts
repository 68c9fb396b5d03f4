import { computed } from 'vue'
import type { MaybeId } from '@/apis/records/common'
import { onReturn, push, replace, usePage, type Params } from '@/navigation'
import { toast } from '@/platform/feedback'
import { goLinkUrl } from '@/services/links'
import { setPromoteId } from '@/services/promotion'
import { setSubTypeOfResource, upStudentTime } from '@/services/studyTime'
import { getUserId } from '@/store/session'
import { usePostBoard } from './board/usePostBoard'
import { useWriteAction } from './board/useWriteAction'
import { getListOrder, type LessonContext, type LessonKind, type LessonRecord } from './kinds/lessonKind'
import { useFavourite } from './useFavourite'
import { useLessonRequest } from './useLessonRequest'
import { useLessonShare } from './useLessonShare'

interface DetailOptions {
  /** With `false`, the lesson isn't loaded, because the page only leads to another one. */
  immediate?: boolean
  /** Runs before the user opens the page for writing, or a link in the text. */
  onBeforeLeave?(): unknown
}

/**
 * The state and the actions of a lesson's detail page. `DetailPage` draws them:
 *
 *     const detail = useDetail(articleKind)
 *     …
 *     <DetailPage :detail="detail" />
 */
export function useDetail<R extends LessonRecord>(
  kind: LessonKind<R>,
  { immediate, onBeforeLeave }: DetailOptions = {},
) {
  const { query } = usePage()
  const id = kind.idParams.map((param) => query[param]).find(Boolean) ?? ''

  // A page with `entry` in its query has stored already how the user came to the lesson.
  if (!('entry' in query)) setSubTypeOfResource(id)
  setPromoteId(query.promoteId)

  const request = useLessonRequest(kind, { id, query }, immediate)
  const getContext = (): LessonContext<R> => ({ id, query, record: request.data.value })
  const lesson = computed(() => request.data.value && kind.toLesson(request.data.value))
  /** Missing if the messages aren't posts. */
  const board =
    kind.posts && usePostBoard({ type: kind.posts.type, resourceType: kind.posts.resourceType, resourceId: id })

  let mayHaveNewMessages = false
  let lastUserId = getUserId()
  /** Opens another page. The messages are loaded again when the user returns, since they may have written one there. */
  function openPage(path: string, params: Params) {
    mayHaveNewMessages = true
    return push(path, params)
  }
  onReturn(() => {
    // After a login, the user may turn out to have bought the lesson.
    const isOtherUser = getUserId() !== lastUserId
    if (isOtherUser || kind.reloadsOnReturn) void request.reload()
    if (isOtherUser || mayHaveNewMessages) void board?.posts.reload()
    mayHaveNewMessages = false
    lastUserId = getUserId()
  })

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

  return {
    id,
    kind,
    request,
    getContext,
    lesson,
    board,
    /** Lists such as the favourites have play types of their own, and name them in the query. */
    playType: kind.playType && (Number(query.typeId) || kind.playType),
    order: getListOrder(query),
    favourite: useFavourite({ id, type: kind.favouriteType }, () => lesson.value, request),
    ...useLessonShare(kind, getContext, () => lesson.value),
    write,
    openPage,
    openLink(link: string) {
      onBeforeLeave?.()
      return goLinkUrl(link)
    },
    openNeighbour(neighbourId: MaybeId) {
      if (!Number(neighbourId)) return toast('已经是最后一篇了')
      void replace(kind.path, { [kind.idParams[0]]: neighbourId, ...kind.getNeighbourParams?.(getContext()) })
    },
    /** The user has read the lesson down to its messages. */
    reportStudied: () => kind.studyKind && upStudentTime(id, kind.studyKind),
    reload() {
      void request.reload()
      void board?.posts.reload()
    },
  }
}

export type Detail<R extends LessonRecord> = ReturnType<typeof useDetail<R>>
