/** Opens the detail page of the item in the audio player, and the list that an item belongs to. */

import { ITEM_TYPE, type ItemParents } from '@/apis/records/player'
import { back, getCurrentPath, getPageBelow, push, replace, topPage, type Params } from '@/navigation'
import { toast } from '@/platform/feedback'
import { player, type Item } from '@/store/player'
import { getCampId } from '@/store/player/fetchItem'
import { CLASS_HOME_PAGE, COLUMN_PAGE, getContentType, getTypeSettings, settingsByType } from '@/store/player/itemTypes'

/** The page with the columns of a teacher. */
const TEACHER_PAGE = 'pages/home/teachersList/TeachersList'

/** If the user came from one of these pages, the list button of a detail page goes back to it. */
const lessonListPages = new Set([
  ...Object.values(settingsByType).flatMap(({ listPage }) => listPage ?? []),
  TEACHER_PAGE,
  'pages/profile/examRegistration/practicalClass/registrationList',
])
lessonListPages.delete(CLASS_HOME_PAGE) // which shows much more than a list

/** The server's `writerId` for columns of the platform itself. They have another page than the columns of a teacher. */
const PLATFORM_WRITER_ID = 1

/** The query parameters that some detail pages need besides the item's id, by the item's type. */
const detailParams: Record<number, (item: Item) => Params> = {
  [ITEM_TYPE.CAMP_LESSON]: (item) => ({ trainingId: getCampId(item.trainingId) }),
  [ITEM_TYPE.SCHEDULED_COURSE]: ({ type, activityId, studentId, scheduleId }) => ({
    audioType: type,
    activityId,
    studentId,
    scheduleId,
  }),
  [ITEM_TYPE.ELECTIVE_COURSE]: ({ type, activityId, studentId }) => ({ audioType: type, activityId, studentId }),
}

/** The query parameters that some lists need, by the type of the items in the list. */
const listParams: Record<number, (parents: ItemParents) => Params> = {
  [ITEM_TYPE.CAMP_LESSON]: ({ trainingId }) => ({ id: trainingId }),
  [ITEM_TYPE.TEAM_COURSE]: ({ columnId }) => ({ columnId }),
}

/**
 * Opens the detail page of the item in the player, unless the user is already there. If the user is on the detail page
 * of any item, `pageItemType` is the type of that item (`ITEM_TYPE`).
 */
export function openItemPage(pageItemType?: number | string) {
  const { item } = player
  if (!item) return
  const type = getContentType(item)
  if (type === undefined) return // An entry of the weekly news that the app can't open.
  const { detailPage, detailPageNeedsType } = getTypeSettings(item)
  if (!detailPage || isColumnIntroduction(type, item)) return

  const { path, idParam } = detailPage
  const isOnDetailPage = getCurrentPath() === path
  const isSameItem = Number(pageItemType) === type && topPage.value?.query[idParam] === String(item.id)
  if (isOnDetailPage && isSameItem) return

  const query: Params = {
    [idParam]: item.id,
    ...(detailPageNeedsType && { typeId: type }),
    currentId: item.id, // Part of the pages' addresses, although no page reads it so far.
    ...detailParams[type]?.(item),
  }
  // From one lesson to another, the page is replaced, so that the user doesn't have to go back through all of them.
  if (isOnDetailPage) void replace(path, query)
  else void push(path, query)
}

/**
 * Whether an item is the introduction of a column, which has no page. It shares its type with ranked courses, but has
 * the id of its recording.
 */
const isColumnIntroduction = (type: number, { id, audioId }: Item) =>
  type === ITEM_TYPE.INTRODUCTION_OR_RANKED_COURSE && id === audioId

/**
 * Leads from a detail page to the list of its item. If the user came from a list, or there is no list for such items,
 * it closes the page instead.
 */
export function returnToList(type: number, parents: ItemParents) {
  const { listPage } = getTypeSettings({ type })
  const pageBelow = topPage.value && getPageBelow(topPage.value)
  const cameFromList = pageBelow !== undefined && lessonListPages.has(pageBelow.path)
  if (!listPage || cameFromList) void back()
  else if (listPage === COLUMN_PAGE) openColumn(parents)
  else void replace(listPage, listParams[type]?.(parents))
}

function openColumn({ columnId, writerId }: ItemParents) {
  const hasColumn = Number(columnId) > 0
  if (!hasColumn) toast('当前无播放列表')
  else if (Number(writerId) === PLATFORM_WRITER_ID) void replace(COLUMN_PAGE, { columnId })
  else void replace(TEACHER_PAGE, { columnId, teacherId: writerId })
}
