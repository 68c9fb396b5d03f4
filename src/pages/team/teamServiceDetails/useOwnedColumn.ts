import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { requireData } from '@/apis/http'
import { ITEM_TYPE } from '@/apis/records/player'
import type { TeamCourseList } from '@/apis/records/team'
import { getTeamCourseList, getTeamVideoList } from '@/apis/team'
import { reverseOrder, type ListOrder } from '@/components/list/listOrder'
import { useRequest } from '@/composables'
import { useRedirect, type Redirect } from '@/composables/useRedirect'
import { COLUMN_WITHDRAWN, createPurchaseRedirect } from '@/features/team/columns'
import { onReturn, scrollPageTo, setTitle, usePage } from '@/navigation'
import { updateNeighbors } from '@/store/player'

export type Tab = 'courses' | 'videos'

/**
 * Loads the courses and the videos of a column that the user has bought. Each list has its own tab, and its own sort
 * order, which the user can reverse. Users who haven't bought the column are sent to the page that sells it.
 */
export function useOwnedColumn(columnId: string) {
  const page = usePage()
  const redirect = useRedirect()
  const tab = ref<Tab>('courses')
  const sortOrders = reactive<Record<Tab, ListOrder>>({ courses: 'desc', videos: 'desc' })

  const coursesRequest = useRequest(async () => {
    const response = requireData(await getTeamCourseList({ order: sortOrders.courses, columnId }))
    setTitle(response.title ?? '', page)
    const accessRedirect = getAccessRedirect(columnId, response)
    if (accessRedirect) throw redirect(accessRedirect) // The error keeps the column from appearing.
    return response
  })
  const videosRequest = useRequest(() => getTeamVideoList({ order: sortOrders.videos, columnId }), { immediate: false })
  const getCurrentRequest = () => (tab.value === 'courses' ? coursesRequest : videosRequest)

  /** The column for the header. Unlike the data of `coursesRequest`, this stays while the reversed list is loading. */
  const column = shallowRef<TeamCourseList>()
  watch(coursesRequest.data, (response) => {
    if (response) column.value = response
  })
  const countText = computed(() => {
    if (tab.value === 'courses') return formatCount(column.value?.courseTotal, '课')
    return formatCount(videosRequest.data.value?.videoTotal, '条')
  })

  onReturn(() => {
    // Reloaded on both tabs, because this request also checks whether the user still has access to the column.
    void coursesRequest.reload()
    if (tab.value === 'videos') void videosRequest.reload()
  })

  /** Selects a tab, reloads its list, and scrolls to the top. The tab may already be selected. */
  async function selectTab(newTab: Tab) {
    tab.value = newTab
    await getCurrentRequest().reload()
    const isStillSelected = tab.value === newTab
    const isSmooth = false
    if (isStillSelected) scrollPageTo(page, 0, isSmooth)
  }

  function reverseList() {
    sortOrders[tab.value] = reverseOrder(sortOrders[tab.value])
    // The player's previous and next course follow the order of this list.
    if (tab.value === 'courses') void updateNeighbors(ITEM_TYPE.TEAM_COURSE, sortOrders.courses)
    const request = getCurrentRequest()
    request.reset()
    void request.reload()
  }

  return { tab, sortOrders, column, coursesRequest, videosRequest, countText, selectTab, reverseList }
}

/** Returns where to send a user who can't use the column. */
function getAccessRedirect(columnId: string, column: TeamCourseList): Redirect | undefined {
  const { canBuy: hasBought, canShelves: isPublished } = column
  // If the column was withdrawn, too, the purchase page tells the user.
  if (hasBought === false) return createPurchaseRedirect(columnId)
  if (isPublished === false) return COLUMN_WITHDRAWN
  return undefined
}

/** Formats how many lessons there are. Empty until the count is loaded. */
const formatCount = (count: number | undefined, unit: string) => (count === undefined ? '' : `共${count}${unit}`)
