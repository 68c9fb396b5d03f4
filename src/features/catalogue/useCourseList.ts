import { ref, type Ref } from 'vue'
import { requireData } from '@/apis/http'
import type { Course } from '@/apis/records/catalogue'
import { ITEM_TYPE } from '@/apis/records/player'
import { reverseOrder, type ListOrder } from '@/components/list/listOrder'
import type { AudioRowData } from '@/components/player/audioRowData'
import { usePagedList, type PagedListState } from '@/composables'
import { updateNeighbors } from '@/store/player'
import { tenThousand } from '@/utils/numbers'
import { truncateFrom } from '@/utils/truncate'

interface CourseListRequest {
  currentPage: number
  pageSize: number
  order: ListOrder
}

interface CourseListOptions<Response> {
  load(request: CourseListRequest): Promise<Response | null>
  /** Runs after each response, for what the page shows besides the courses. Outdated responses are ignored. */
  onResponse(response: Response, page: number): void
  /** By default, `truncateVideoTitle`. */
  getTitle?(course: Course): string
}

export interface CourseListState {
  list: PagedListState<AudioRowData>
  order: Readonly<Ref<ListOrder>>
  /** Reverses the order of the list. The player also follows the new order. */
  reverse(): void
}

/**
 * No column has so many courses, so the first page contains all of them. Otherwise the list couldn't open at the course
 * that the user studied last.
 */
const PAGE_SIZE = 1000
/** The `isBuy` of courses that are free, or that the user has bought. */
const IS_AVAILABLE = 1
/** Courses with a video have a tag beside the title, so their titles are limited. */
const MAX_VIDEO_TITLE_LENGTH = 32

export const truncateVideoTitle = ({ courseTitle = '', hasVideo }: Pick<Course, 'courseTitle' | 'hasVideo'>) =>
  hasVideo ? truncateFrom(courseTitle, MAX_VIDEO_TITLE_LENGTH) : courseTitle

/** Loads the courses of a column, the oldest first. The user can reverse the order. `CourseList` shows the courses. */
export function useCourseList<Response extends { courseList?: Course[] }>({
  load,
  onResponse,
  getTitle = truncateVideoTitle,
}: CourseListOptions<Response>): CourseListState {
  const order = ref<ListOrder>('asc')

  const list = usePagedList<AudioRowData, ListOrder>({
    size: PAGE_SIZE,
    getKey: ({ id }) => id,
    getFilter: () => order.value,
    async load({ page, size, filter: currentOrder, isLatest }) {
      const response = requireData(await load({ currentPage: page, pageSize: size, order: currentOrder }))
      if (isLatest()) onResponse(response, page)
      return (response.courseList ?? []).map((course) => ({
        id: course.courseId,
        type: ITEM_TYPE.COURSE,
        order: currentOrder,
        title: getTitle(course),
        date: course.courseCreateTime,
        playCount: tenThousand(course.courseReadCounts) ?? 0,
        src: course.playAddr,
        hasVideo: course.hasVideo,
        isAvailable: course.isBuy === IS_AVAILABLE,
      }))
    },
  })

  return {
    list,
    order,
    reverse() {
      order.value = reverseOrder(order.value)
      void updateNeighbors(ITEM_TYPE.COURSE, order.value)
      void list.reload({ clear: true })
    },
  }
}
