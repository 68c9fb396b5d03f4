import type { CirclePost } from '@/apis/records/circle'
import type { DetailRecord } from '@/apis/records/lessons'
import type { RecordState } from '@/habits'
import { onShow, push, queryOf, replace, routeText, usePage, type Params } from '@/navigation'
import { toast } from '@/platform/feedback'
import { setPromoteId } from '@/services/promotion'
import { openPostPoster, postSubject } from '@/services/posts/share'
import { useShare } from '@/services/share'
import { setSubTypeOfResource } from '@/services/studyTime'
import { userId } from '@/store/session'
import type { DetailKind } from './kinds'
import { useBoard } from './useBoard'
import { useFavourite } from './useFavourite'
import { useWriting } from './useWriting'

/**
 * What every lesson's page can do. In its setup:
 *
 *     const detail = useDetail(kinds.course, record, { and: () => ({ teacher }) })
 *     defineExpose({ updateComments: detail.board.posts.updateComments })
 *
 * and in its template `<DetailPage :detail="detail">`. `and` is what the kind's addresses say besides the id.
 */
export function useDetail<R extends DetailRecord>(
  kind: DetailKind<R>,
  record: RecordState<R>,
  { and = () => ({}) }: { and?: () => Params } = {},
) {
  const { query } = usePage()
  const id = query[kind.id] ?? ''
  const now = record.data
  const address = (one: number | string): Params => ({ [kind.id]: one, ...and() })

  if (!('entry' in query)) setSubTypeOfResource(id) // a gift has said already where the member comes from
  if (query.promoteId) setPromoteId(query.promoteId)

  const board = useBoard({ ...kind.messages, resourceId: id })
  const refresh = () => {
    void record.reload()
    void board.posts.reload()
  }
  let stale = false
  let reader = userId()
  /** Opens a page that may change something here: everything is loaded again after it. */
  const visit = (path: string, params: Params) => {
    stale = true
    return push(path, params)
  }
  onShow(() => {
    if (stale || reader !== userId()) refresh() // whoever came as a guest may own the course
    stale = false
    reader = userId()
  })

  const resource = { resourceId: id, resourceType: kind.resource }
  const share = useShare(
    () => ({
      path: routeText({ path: kind.path, query: queryOf(address(id)) }),
      title: now.value?.shareTitle,
      content: now.value?.shareContent,
      logo: now.value?.shareLogo,
      resource,
    }),
    { makePicture: openPostPoster },
  )

  return {
    id,
    kind,
    record,
    board,
    refresh,
    visit,
    share,
    /** The player's number for it; lists of their own bring another one along. */
    play: Number(query.typeId) || kind.play,
    order: query.order === 'asc' ? ('asc' as const) : ('desc' as const),
    favourite: useFavourite({ id, type: kind.favourite }, () => now.value),
    write: useWriting({
      title: kind.write.title,
      black: () => now.value?.black,
      open: () => visit('pages/home/replyMessage/replyMessage', { id, type: kind.write.type, ...and() }),
    }),
    sharePost: (post: CirclePost) => share.open({ ...postSubject(post), title: now.value?.shareTitle, resource }),
    goTo(neighbour: DetailRecord['pre']) {
      if (neighbour) void replace(kind.path, { ...address(neighbour), order: query.order || 'desc' })
      else toast('已经是最后一篇了')
    },
  }
}
export type Detail<R extends DetailRecord> = ReturnType<typeof useDetail<R>>
