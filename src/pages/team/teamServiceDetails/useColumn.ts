import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { requireData } from '@/apis/http'
import { ITEM_TYPE } from '@/apis/records/player'
import type { TeamCourseList } from '@/apis/records/team'
import { getTeamCourseList, getTeamVideoList } from '@/apis/study'
import { reverseOrder, type ListOrder } from '@/components/list/listOrder'
import { useRequest } from '@/composables'
import { useRedirect } from '@/composables/useRedirect'
import { COLUMN_WITHDRAWN, columnNotOwned } from '@/features/team/columns'
import { onReturn, scrollPageTo, setTitle, usePage } from '@/navigation'
import { updateNeighbors } from '@/store/player'

export type Tab = 'courses' | 'videos'

/** The courses and the videos of a column that the user has bought. Each list can be reversed on its own. */
export function useColumn(columnId: string) {
  const page = usePage()
  const turnAway = useRedirect()
  const tab = ref<Tab>('courses')
  const orders = reactive<Record<Tab, ListOrder>>({ courses: 'desc', videos: 'desc' })

  const courses = useRequest(async () => {
    const response = requireData(await getTeamCourseList({ order: orders.courses, columnId }))
    setTitle(response.title ?? '', page)
    if (response.canBuy === false) throw turnAway(columnNotOwned(columnId))
    if (response.canShelves === false) throw turnAway(COLUMN_WITHDRAWN)
    return response
  })
  const videos = useRequest(() => getTeamVideoList({ order: orders.videos, columnId }), { immediate: false })
  const lists = { courses, videos }

  /** The latest response with courses. It stays while the reversed list is loading, so that the header doesn't disappear. */
  const column = shallowRef<TeamCourseList>()
  watch(courses.data, (response) => {
    if (response) column.value = response
  })

  onReturn(() => {
    void courses.reload()
    if (tab.value === 'videos') void videos.reload()
  })

  return {
    tab,
    orders,
    column,
    courses,
    videos,
    count: computed(() => {
      const isCourseTab = tab.value === 'courses'
      const total = isCourseTab ? column.value?.courseTotal : videos.data.value?.videoTotal
      if (total === undefined) return ''
      return `共${total}${isCourseTab ? '课' : '条'}`
    }),
    async showTab() {
      await lists[tab.value].reload()
      scrollPageTo(page, 0, false)
    },
    reverseOrder() {
      orders[tab.value] = reverseOrder(orders[tab.value])
      void updateNeighbors(ITEM_TYPE.TEAM_COURSE, orders.courses)
      lists[tab.value].reset()
      void lists[tab.value].reload()
    },
  }
}
