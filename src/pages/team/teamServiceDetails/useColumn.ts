import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { required } from '@/apis/http'
import type { TeamCourseList } from '@/apis/records/team'
import { getTeamCourseList, getTeamVideoList } from '@/apis/study'
import { turned, type ListOrder } from '@/features/catalogue/order'
import { useTurnAway } from '@/features/lessons/useTurnAway'
import { COLUMN_WITHDRAWN, notOwned } from '@/features/team/columns'
import { useRecord } from '@/habits'
import { onReturn, scrollPageTo, setTitle, usePage } from '@/navigation'
import { reorder } from '@/store/player'
import { TEAM } from '@/store/player/kinds'

export type Tab = 'courses' | 'videos'

/** A bought column's two lists, each with an order of its own. */
export function useColumn(columnId: string) {
  const page = usePage()
  const turnAway = useTurnAway()
  const tab = ref<Tab>('courses')
  const orders = reactive<Record<Tab, ListOrder>>({ courses: 'desc', videos: 'desc' })

  const courses = useRecord(async () => {
    const found = required(await getTeamCourseList({ order: orders.courses, columnId }))
    setTitle(found.title ?? '', page)
    if (found.canBuy === false) throw turnAway(notOwned(columnId))
    if (found.canShelves === false) throw turnAway(COLUMN_WITHDRAWN)
    return found
  })
  const videos = useRecord(() => getTeamVideoList({ order: orders.videos, columnId }), { now: false })
  const lists = { courses, videos }

  /** What the header says; it stays while a turned list is on its way. */
  const column = shallowRef<TeamCourseList>()
  watch(courses.data, (found) => {
    column.value = found ?? column.value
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
      const [total, unit] =
        tab.value === 'courses' ? [column.value?.courseTotal, '课'] : [videos.data.value?.videoTotal, '条']
      return total === undefined ? '' : `共${total}${unit}`
    }),
    async showTab() {
      await lists[tab.value].reload()
      scrollPageTo(page, 0, false)
    },
    turn() {
      orders[tab.value] = turned(orders[tab.value])
      void reorder(TEAM, orders.courses)
      lists[tab.value].forget()
      void lists[tab.value].reload()
    },
  }
}
