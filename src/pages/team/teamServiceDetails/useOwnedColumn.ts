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
    if (accessRedirect) throw redirect(accessRedirect)
    return response
  })
  const videosRequest = useRequest(() => getTeamVideoList({ order: sortOrders.videos, columnId }), { immediate: false })
  const getCurrentRequest = () => (tab.value === 'courses' ? coursesRequest : videosRequest)

  /** For the header. Unlike the data of `coursesRequest`, this stays while the reversed list is loading. */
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

  /**
   * Reloads the list of the selected tab, and scrolls to its top. Call this after each tap on a tab, once `tab` has the
   * new value. A tap on the tab that was already selected reloads its list, too.
   */
  async function reloadSelectedTab() {
    const reloadedTab = tab.value
    await getCurrentRequest().reload()
    const isStillSelected = tab.value === reloadedTab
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

  return { tab, sortOrders, column, coursesRequest, videosRequest, countText, reloadSelectedTab, reverseList }
}

/** Returns where to send a user who can't use the column. */
function getAccessRedirect(columnId: string, { canBuy, canShelves }: TeamCourseList): Redirect | undefined {
  // Despite its name, `canBuy` says whether the user has bought the column.
  if (canBuy === false) return createPurchaseRedirect(columnId)
  const isWithdrawn = canShelves === false
  return isWithdrawn ? COLUMN_WITHDRAWN : undefined
}

/** Returns an empty string until the count is loaded. */
const formatCount = (count: number | undefined, unit: string) => (count === undefined ? '' : `共${count}${unit}`)
