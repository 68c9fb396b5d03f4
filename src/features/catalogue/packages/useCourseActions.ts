import type { RequestState } from '@/composables'
import { showDialog, toast } from '@/platform/feedback'
import { openContent } from '@/services/content'
import { playItem } from '@/store/player'
import { incrementCount } from '@/utils/numbers'
import type { GiftPackage } from './giftPackages'
import type { PackageCourse } from './packageCourses'
import type { GiftPackageState } from './useGiftPackage'

const COURSE_LOCKED_MESSAGE =
  '请按照顺序学习课程，完成上节课作业，除了能帮到其他人，还能领到金钥匙，开启下节课的学习哦！'

/** What happens when the user plays or opens a course of a gift package. `request` comes from `useGiftPackage`. */
export function useCourseActions(gift: GiftPackage, request: RequestState<GiftPackageState>) {
  /** Counts this visit on the screen, without waiting for the next response of the server. */
  function incrementViewCount({ id }: PackageCourse) {
    const packageState = request.data.value
    if (!packageState) return
    const courses = packageState.courses.map((course) => {
      if (course.id !== id) return course
      return { ...course, viewCount: incrementCount(course.viewCount) }
    })
    request.data.value = { ...packageState, courses }
  }

  return {
    /** Only for unlocked courses. The rows of locked courses have no play button. */
    playCourse(course: PackageCourse) {
      if (!course.isPlayable) {
        if (gift.notPlayableMessage) toast(gift.notPlayableMessage)
        return
      }
      incrementViewCount(course)
      void playItem({ type: gift.playerItemType, id: course.id, order: 'desc' })
    },
    openCourse(course: PackageCourse) {
      if (course.isLocked) {
        void showDialog({ title: '提示', text: COURSE_LOCKED_MESSAGE, confirmText: '知道了' })
        return
      }
      incrementViewCount(course)
      void openContent(gift.contentKind, course.id)
    },
  }
}
