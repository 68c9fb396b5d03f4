import { ref, type Ref } from 'vue'
import { requireData } from '@/apis/http'
import type { Course } from '@/apis/records/catalogue'
import { ITEM_TYPE } from '@/apis/records/player'
import { reverseOrder, type ListOrder } from '@/components/list/listOrder'
import type { AudioRowData } from '@/components/player/useLastStudiedLesson'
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
  /** Called with each response, for what the page shows besides the courses. Outdated responses are left out. */
  onResponse(response: Response, page: number): void
  getTitle?(course: Course): string
}

export interface CourseListState {
  list: PagedListState<AudioRowData>
  order: Readonly<Ref<ListOrder>>
  /** Reverses the order of the list, and of what the player plays next. */
  reverse(): void
}

/** Enough for all courses of a column, so that the list can open at the one that the user studied last. */
const PAGE_SIZE = 1000
/** A longer title would leave no room for the tag that marks courses with a video. */
const MAX_TITLE_LENGTH = 32

export const truncateVideoTitle = ({ courseTitle = '', hasVideo }: Pick<Course, 'courseTitle' | 'hasVideo'>) =>
  hasVideo ? truncateFrom(courseTitle, MAX_TITLE_LENGTH) : courseTitle

/** Loads the courses of a column. `CourseList` draws them. */
export function useCourseList<Response extends { courseList?: Course[] }>({
  load,
  onResponse,
  getTitle = truncateVideoTitle,
}: CourseListOptions<Response>): CourseListState {
  const order = ref<ListOrder>('asc')

  const list = usePagedList<AudioRowData, ListOrder>({
    size: PAGE_SIZE,
    key: ({ id }) => id,
    filter: () => order.value,
    async load({ page, size, filter, isLatest }) {
      const response = requireData(await load({ currentPage: page, pageSize: size, order: filter }))
      if (isLatest()) onResponse(response, page)
      return (response.courseList ?? []).map((course) => ({
        id: course.courseId,
        courseId: course.courseId,
        type: ITEM_TYPE.COURSE,
        order: filter,
        title: getTitle(course),
        date: course.courseCreateTime,
        counts: tenThousand(course.courseReadCounts) ?? 0,
        src: course.playAddr,
        hasVideo: course.hasVideo,
        free: course.isBuy === 1,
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
