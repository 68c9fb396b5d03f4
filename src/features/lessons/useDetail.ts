import { computed } from 'vue'
import type { MaybeId } from '@/apis/records/common'
import { onReturn, push, replace, usePage, type Params } from '@/navigation'
import { toast } from '@/platform/feedback'
import { goLinkUrl } from '@/services/links'
import { setPromoteId } from '@/services/promotion'
import { setSubTypeOfResource, upStudentTime } from '@/services/studyTime'
import { userId } from '@/store/session'
import { useBoard } from './board/useBoard'
import { useWriting } from './board/useWriting'
import { orderOf, type DetailKind, type Opened, type Shelved } from './kinds/kind'
import { useFavourite } from './useFavourite'
import { useLessonRecord } from './useLessonRecord'
import { useLessonShare } from './useLessonShare'

interface DetailOptions {
  /** `false` leaves the record unasked, for a page that only leads on. */
  now?: boolean
  /** Runs before the member goes off to write, or follows a link in the text. */
  beforeLeaving?(): unknown
}

/**
 * What every lesson's page can do: `const detail = useDetail(article)` in its setup, and in its template
 * `<DetailPage :detail="detail" />`.
 */
export function useDetail<R extends Shelved>(kind: DetailKind<R>, { now, beforeLeaving }: DetailOptions = {}) {
  const { query } = usePage()
  const id = kind.ids.map((key) => query[key]).find(Boolean) ?? ''

  if (!('entry' in query)) setSubTypeOfResource(id) // a gift has said already where the member comes from
  setPromoteId(query.promoteId)

  const record = useLessonRecord(kind, { id, query }, now)
  const opened = (): Opened<R> => ({ id, query, record: record.data.value })
  const lesson = computed(() => record.data.value && kind.lessonOf(record.data.value))
  const board = kind.posts && useBoard({ type: kind.posts.type, resourceType: kind.posts.resourceType, resourceId: id })

  let visited = false
  let reader = userId()
  /** Opens a page that may change something here: the messages are loaded again after it. */
  function visit(path: string, params: Params) {
    visited = true
    return push(path, params)
  }
  onReturn(() => {
    const another = reader !== userId() // whoever came as a guest may own the lesson
    if (another || kind.reloads === 'onReturn' || (visited && kind.reloads === 'afterVisit')) void record.reload()
    if (another || visited) void board?.posts.reload()
    visited = false
    reader = userId()
  })

  return {
    id,
    kind,
    record,
    opened,
    lesson,
    board,
    visit,
    ...useLessonShare(kind, opened, () => lesson.value),
    /** The player's number for it; lists of their own bring another one along. */
    play: kind.play && (Number(query.typeId) || kind.play),
    order: orderOf(query),
    favourite: useFavourite({ id, type: kind.favourite }, () => lesson.value, record),
    write: useWriting({
      title: kind.write.title,
      withoutPhone: kind.write.withoutPhone,
      black: () => lesson.value?.black,
      open() {
        beforeLeaving?.()
        return visit('pages/home/replyMessage/replyMessage', {
          id,
          type: kind.write.type,
          ...kind.write.more?.(opened()),
        })
      },
    }),
    refresh() {
      void record.reload()
      void board?.posts.reload()
    },
    /** The member has read down to the messages. */
    markStudied: () => kind.mark && upStudentTime(id, kind.mark),
    follow(link: string) {
      beforeLeaving?.()
      return goLinkUrl(link)
    },
    goTo(neighbour: MaybeId) {
      if (Number(neighbour)) void replace(kind.path, { [kind.ids[0]]: neighbour, ...kind.neighbours?.(opened()) })
      else toast('已经是最后一篇了')
    },
  }
}
export type Detail<R extends Shelved> = ReturnType<typeof useDetail<R>>
