import { ref, type Ref } from 'vue'
import { required } from '@/apis/http'
import type { Course } from '@/apis/records/catalogue'
import type { AudioRowData } from '@/components/player/useLastLearned'
import { usePaged, type Paged } from '@/habits'
import { reorder } from '@/store/player'
import { tenThousand } from '@/utils/numbers'
import { shortenFrom } from '@/utils/shorten'
import { turned, type ListOrder } from './order'

interface Ask {
  currentPage: number
  pageSize: number
  order: ListOrder
}

interface CoursesOptions<Answer> {
  load(ask: Ask): Promise<Answer | null>
  /** Takes what the page shows beside the rows. An answer to an earlier filter never gets here. */
  keep(answer: Answer, page: number): void
  titleOf?: typeof shortTitle
}

export interface Courses {
  list: Paged<AudioRowData>
  order: Readonly<Ref<ListOrder>>
  /** Turns the list round, and with it what the player plays next. */
  turn(): void
}

export const COURSE = 1
/** As good as every column in one piece. */
const SIZE = 1000

/** A long title would push the film's mark out of the row. */
const LONGEST = 32
export const shortTitle = ({ courseTitle = '', hasVideo }: Pick<Course, 'courseTitle' | 'hasVideo'>) =>
  hasVideo ? shortenFrom(courseTitle, LONGEST) : courseTitle

/** The courses of a column, as rows that can be played. */
export function useCourses<Answer extends { courseList?: Course[] }>({
  load,
  keep,
  titleOf = shortTitle,
}: CoursesOptions<Answer>): Courses {
  const order = ref<ListOrder>('asc')
  const list = usePaged<AudioRowData, ListOrder>({
    size: SIZE,
    key: ({ id }) => id,
    filter: () => order.value,
    async load({ page, size, filter, isLatest }) {
      const answer = required(await load({ currentPage: page, pageSize: size, order: filter }))
      if (isLatest()) keep(answer, page)
      return (answer.courseList ?? []).map((course) => ({
        id: course.courseId,
        courseId: course.courseId,
        type: COURSE,
        order: filter,
        title: titleOf(course),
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
    turn() {
      order.value = turned(order.value)
      void reorder(COURSE, order.value)
      void list.reload({ clear: true })
    },
  }
}
