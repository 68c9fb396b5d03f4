import { ITEM_TYPE, type Belonging } from '@/apis/records/player'
import { back, getCurrentRoute, getPageBelow, push, replace, topPage, type Params } from '@/navigation'
import { toast } from '@/platform/feedback'
import { player, type Item, type ItemId } from '@/store/player'
import { getTrainingId } from '@/store/player/fetchItem'
import { COLUMN_PAGE, getContentType, getKind, listPages, TEACHER_PAGE } from '@/store/player/kinds'

/**
 * From an item in the audio player, such as a lesson, these functions open its own page and the list that it belongs
 * to.
 */

/** The query parameters that some detail pages need besides the item's id, by the item's type. */
const extraParams: Record<number, (item: Item) => Params> = {
  [ITEM_TYPE.CAMP_LESSON]: (item) => ({ trainingId: getTrainingId(item) }),
  [ITEM_TYPE.SCHEDULED_COURSE]: ({ type, activityId, studentId, scheduleId }) => ({
    audioType: type,
    activityId,
    studentId,
    scheduleId,
  }),
  [ITEM_TYPE.ELECTIVE_COURSE]: ({ type, activityId, studentId }) => ({ audioType: type, activityId, studentId }),
}

/**
 * Opens the detail page of the item in the player, unless the user is already there.
 * `openPageType`: the type of the item whose detail page is open, if any.
 */
export function openItemPage(openPageType?: ItemId) {
  const { item } = player
  const page = topPage.value
  if (!item || !page) return
  const { detailPage, detailPageNeedsType } = getKind(item)
  const type = getContentType(item)!
  // The introduction of a column has no page of its own. It shares its type with ranked lessons, which do.
  const isIntroduction = type === ITEM_TYPE.COLUMN_INTRODUCTION && item.id === item.audioId
  if (!detailPage || isIntroduction) return

  // The first query parameter of every detail page is the id of its item.
  const openItemId = page.path.includes('Detail') ? Object.values(page.query)[0] : undefined
  if (openItemId === String(item.id) && Number(openPageType) === type) return

  const { path, idParam } = detailPage
  const query: Params = { [idParam]: item.id }
  if (detailPageNeedsType) query.typeId = type
  query.currentId = item.id
  Object.assign(query, extraParams[type]?.(item))
  // From one lesson to another, the page is replaced. Otherwise the user would have to go back through all of them.
  if (getCurrentRoute() === path) void replace(path, query)
  else void push(path, query)
}

/**
 * Leads from a detail page to the list of its item. If the user came from a list, or there is no list for such items,
 * it goes back.
 */
export function openListPage(type: number, { columnId, writerId, trainingId }: Belonging) {
  const pageUnderneath = topPage.value && getPageBelow(topPage.value)
  const { listPage } = getKind({ type })
  if (!listPage || (pageUnderneath && listPages.has(pageUnderneath.path))) {
    void back()
    return
  }
  if (listPage === COLUMN_PAGE) openColumn(columnId, writerId)
  else if (type === ITEM_TYPE.CAMP_LESSON) void replace(listPage, { id: trainingId })
  else if (type === ITEM_TYPE.TEAM_COURSE) void replace(listPage, { columnId })
  else void replace(listPage)
}

/**
 * The server's `writerId` for columns of the platform itself. They have a different page than the columns of a teacher.
 */
const PLATFORM_WRITER_ID = 1

function openColumn(columnId?: ItemId, writerId?: ItemId) {
  if (!columnId || Number(columnId) === 0) toast('当前无播放列表')
  else if (Number(writerId) === PLATFORM_WRITER_ID) void replace(COLUMN_PAGE, { columnId })
  else void replace(TEACHER_PAGE, { columnId, teacherId: writerId })
}
