import { RequestError, required } from '@/apis/http'
import { getCourseDetail } from '@/apis/study'
import { useLater, useRecord } from '@/habits'
import { onReady, replace, switchTab, usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { rememberLesson } from '@/store/player'

const GONE = '该课程已下架'

/** The course that the page was opened for. A gift that hasn't been received yet leads to its own page instead. */
export function useCourse() {
  const { query } = usePage()
  const later = useLater()
  const { courseId, promoteId } = query
  const isGift = query.isFree === 'true'
  if (isGift) onReady(() => replace('pages/home/receive/Receive', { courseId, isFree: true, promoteId }))

  return useRecord(
    async () => {
      const course = required(await getCourseDetail({ courseId }))
      if (!course.shelves) {
        toast(GONE)
        later(500, () => switchTab('pages/index/Index'))
        throw new RequestError(GONE, { told: true })
      }
      rememberLesson(course.columnId, course.courseId)
      return course
    },
    { now: !isGift },
  )
}
