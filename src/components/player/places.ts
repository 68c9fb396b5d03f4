import type { Belonging } from '@/apis/records/player'
import { back, currentRoute, pageBelow, push, replace, topPage, type Params } from '@/navigation'
import { toast } from '@/platform/feedback'
import { player, type Item, type ItemId } from '@/store/player'
import { campOf } from '@/store/player/fetchItem'
import { COLUMN, INTRODUCTION, TEACHER, TEAM, TRAINING, kindNumber, kindOf, listPages } from '@/store/player/kinds'

/** Where an item's own page is, and where it leads back to. */

/** What some detail pages want to know beside the item's id. */
const more: Record<number, (item: Item) => Params> = {
  [TRAINING]: (item) => ({ trainingId: campOf(item) }),
  12: ({ activityId, studentId, scheduleId }) => ({ audioType: 12, activityId, studentId, scheduleId }),
  17: ({ activityId, studentId }) => ({ audioType: 17, activityId, studentId }),
}

/** Opens the page of what is in the player. `here` is the kind of the detail page that the member is on: it doesn't open itself again. */
export function openItem(here?: ItemId) {
  const { item } = player
  const page = topPage.value
  if (!item || !page) return
  const { detail, tellsKind } = kindOf(item)
  const kind = kindNumber(item)!
  if (!detail || (kind === INTRODUCTION && item.id === item.audioId)) return
  if (page.path.includes('Detail') && Object.values(page.query)[0] === String(item.id) && kind === Number(here)) return
  const [path, id] = detail
  const query = { [id]: item.id, ...(tellsKind && { typeId: kind }), currentId: item.id, ...more[kind]?.(item) }
  void (currentRoute() === path ? replace(path, query) : push(path, query))
}

/** Back to the list that the item belongs to: the page below, when it is a list, or else the list in this page's place. */
export function openList(type: number, { columnId, writerId, trainingId }: Belonging) {
  const below = topPage.value && pageBelow(topPage.value)
  if (below && listPages.has(below.path)) return void back()
  const { list } = kindOf({ type })
  if (!list) return void back()
  if (list !== COLUMN)
    return void replace(list, type === TRAINING ? { id: trainingId } : type === TEAM ? { columnId } : undefined)
  if (!columnId || Number(columnId) === 0) return toast('当前无播放列表')
  void (Number(writerId) === 1 ? replace(COLUMN, { columnId }) : replace(TEACHER, { columnId, teacherId: writerId }))
}
