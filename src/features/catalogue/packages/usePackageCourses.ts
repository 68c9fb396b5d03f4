import type { RequestState } from '@/composables'
import { showDialog, toast } from '@/platform/feedback'
import { openContent } from '@/services/content'
import { playItem } from '@/store/player'
import { incrementCount } from '@/utils/numbers'
import type { GiftPackage } from './giftPackages'
import type { PackageCourse } from './packageCourses'
import type { GiftPackageState } from './useGiftPackage'

const COURSE_LOCKED = '请按照顺序学习课程，完成上节课作业，除了能帮到其他人，还能领到金钥匙，开启下节课的学习哦！'

/** Plays and opens the courses of a gift package. `request` comes from `useGiftPackage`. */
export function usePackageCourses(gift: GiftPackage, request: RequestState<GiftPackageState>) {
  function incrementViewCount({ id }: PackageCourse) {
    const courses = request.data.value?.courses ?? []
    request.data.value = {
      isClaimed: true,
      courses: courses.map((course) =>
        course.id === id ? { ...course, viewCount: incrementCount(course.viewCount) } : course,
      ),
    }
  }

  return {
    playCourse(course: PackageCourse) {
      if (!course.isPlayable) {
        toast(gift.notPlayableMessage ?? '')
        return
      }
      incrementViewCount(course)
      void playItem({ type: gift.playType, id: course.id, order: 'desc' })
    },
    openCourse(course: PackageCourse) {
      if (course.isLocked) {
        void showDialog({ title: '提示', text: COURSE_LOCKED, confirmText: '知道了' })
        return
      }
      incrementViewCount(course)
      void openContent(gift.contentKind, course.id)
    },
  }
}
