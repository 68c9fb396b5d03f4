import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { requireData } from '@/apis/http'
import { ITEM_TYPE } from '@/apis/records/player'
import type { TeamCourseList } from '@/apis/records/team'
import { getTeamCourseList, getTeamVideoList } from '@/apis/team'
import { reverseOrder, type ListOrder } from '@/components/list/listOrder'
import { useRequest } from '@/composables'
import { useRedirect } from '@/composables/useRedirect'
import { COLUMN_WITHDRAWN, createPurchaseRedirect } from '@/features/team/columns'
import { onReturn, scrollPageTo, setTitle, usePage } from '@/navigation'
import { updateNeighbors } from '@/store/player'

export type Tab = 'courses' | 'videos'

/**
 * The courses and the videos of a column that the user has bought. Each list has its own tab, and its own order, which
 * the user can reverse.
 */
export function useColumn(columnId: string) {
  const page = usePage()
  const redirect = useRedirect()
  const tab = ref<Tab>('courses')
  const orders = reactive<Record<Tab, ListOrder>>({ courses: 'desc', videos: 'desc' })

  const coursesRequest = useRequest(async () => {
    const response = requireData(await getTeamCourseList({ order: orders.courses, columnId }))
    setTitle(response.title ?? '', page)
    const isOwned = response.canBuy !== false
    const isOnSale = response.canShelves !== false
    if (!isOwned) throw redirect(createPurchaseRedirect(columnId))
    if (!isOnSale) throw redirect(COLUMN_WITHDRAWN)
    return response
  })
  const videosRequest = useRequest(() => getTeamVideoList({ order: orders.videos, columnId }), { immediate: false })
  const getCurrentRequest = () => (tab.value === 'courses' ? coursesRequest : videosRequest)

  /** What the header shows. It stays while the reversed list is loading, unlike the data of `coursesRequest`. */
  const column = shallowRef<TeamCourseList>()
  watch(coursesRequest.data, (response) => {
    if (response) column.value = response
  })
  const lengthText = computed(() => {
    if (tab.value === 'courses') return formatLength(column.value?.courseTotal, '课')
    return formatLength(videosRequest.data.value?.videoTotal, '条')
  })

  onReturn(() => {
    void coursesRequest.reload()
    if (tab.value === 'videos') void videosRequest.reload()
  })

  /** Runs after a tap on a tab, also if it was already selected. */
  async function reloadTab() {
    await getCurrentRequest().reload()
    scrollPageTo(page, 0, false)
  }

  function reverseList() {
    orders[tab.value] = reverseOrder(orders[tab.value])
    // The player follows the order of the courses.
    void updateNeighbors(ITEM_TYPE.TEAM_COURSE, orders.courses)
    getCurrentRequest().reset()
    void getCurrentRequest().reload()
  }

  return { tab, orders, column, coursesRequest, videosRequest, lengthText, reloadTab, reverseList }
}

const formatLength = (length: number | undefined, unit: string) => (length === undefined ? '' : `共${length}${unit}`)
