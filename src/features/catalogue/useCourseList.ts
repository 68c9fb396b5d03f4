import { ref, watch, type Ref } from 'vue'
import { requireData } from '@/apis/http'
import type { Course } from '@/apis/records/catalogue'
import { ITEM_TYPE } from '@/apis/records/player'
import { reverseOrder, type ListOrder } from '@/components/list/listOrder'
import type { AudioRowData } from '@/components/player/audioRowData'
import { usePagedList, type PagedListState } from '@/composables'
import { player, updateNeighbors } from '@/store/player'
import { toList } from '@/utils/lists'
import { formatCount } from '@/utils/numbers'
import { truncateFrom } from '@/utils/truncate'

interface CourseListRequest {
  currentPage: number
  pageSize: number
  order: ListOrder
}

interface CourseListOptions<ListPage> {
  fetchCourses(request: CourseListRequest): Promise<ListPage | null>
  /**
   * Called with each response, so that the page can show its other fields. Not called if the user has reversed the
   * order since the request.
   */
  onResponse(response: ListPage): void
  /** Returns the title that the list shows. By default, this is `getShortTitle`. */
  getTitle?(course: Course): string
}

export interface CourseListState {
  list: PagedListState<AudioRowData>
  order: Readonly<Ref<ListOrder>>
  /** Reverses the order of the list. The player also follows the new order. */
  reverse(): void
}

/**
 * More than any column has, so that the first page contains all courses. The list needs them all to open at the course
 * that the user studied last.
 */
const PAGE_SIZE = 1000

/** The `isBuy` of courses that the user can study, because they are free or bought. */
const BUY_STATUS_AVAILABLE = 1

/** Courses with a video have a tag beside the title, so their titles are limited. */
const MAX_VIDEO_TITLE_LENGTH = 32

/** Returns the title of a course, which is shortened only if the course has a video. */
export const getShortTitle = ({ courseTitle = '', hasVideo }: Pick<Course, 'courseTitle' | 'hasVideo'>) =>
  hasVideo ? truncateFrom(courseTitle, MAX_VIDEO_TITLE_LENGTH) : courseTitle

/** Loads the courses of a column, the oldest first. The user can reverse the order. `CourseList` shows the courses. */
export function useCourseList<ListPage extends { courseList?: Course[] }>({
  fetchCourses,
  onResponse,
  getTitle = getShortTitle,
}: CourseListOptions<ListPage>): CourseListState {
  const order = ref<ListOrder>('asc')

  const list = usePagedList<AudioRowData, ListOrder>({
    size: PAGE_SIZE,
    getKey: ({ id }) => id,
    // The list passes this value to `load` as `filter`. The order is all that the user can choose here.
    getFilter: () => order.value,
    async load({ page, size, filter: requestedOrder, isLatest }) {
      const response = requireData(await fetchCourses({ currentPage: page, pageSize: size, order: requestedOrder }))
      if (isLatest()) onResponse(response)
      return toList(response.courseList).map((course) => ({
        id: course.courseId,
        type: ITEM_TYPE.COURSE,
        order: requestedOrder, // In this order, the player goes on to the next course.
        title: getTitle(course),
        date: course.courseCreateTime,
        playCount: formatCount(course.courseReadCounts ?? 0),
        src: course.playAddr,
        hasVideo: course.hasVideo,
        isAvailable: course.isBuy === BUY_STATUS_AVAILABLE,
      }))
    },
  })

  // Each row marks its course as played by itself. But `PagedList` removes rows that are far out of view, so the list's
  // data has to remember the courses that were in the player.
  watch(
    () => player.item,
    (_item, previousItem) => {
      if (previousItem?.type === ITEM_TYPE.COURSE) list.updateRow(previousItem.id, { wasPlayed: true })
    },
  )

  return {
    list,
    order,
    reverse() {
      order.value = reverseOrder(order.value)
      // The player's buttons for the previous and the next course follow the order of the list.
      void updateNeighbors(ITEM_TYPE.COURSE, order.value)
      void list.reload({ clear: true })
    },
  }
}
