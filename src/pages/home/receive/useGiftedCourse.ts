import { requireData } from '@/apis/http'
import { getCourseDetail, getTeamCourseDetail } from '@/apis/study'
import { getCourseAccess } from '@/features/lessons/courseAccess'
import { replace, usePage, type Params } from '@/navigation'
import { openContent } from '@/services/content'

/** For the page on which a friend claims a course: opens the course, and checks whether the friend has it. */
export function useGiftedCourse(isTeam: boolean) {
  const { courseId } = usePage().query
  // A toast would cover the message about the gift.
  const options = { ignoreToast: true }

  return {
    openCourse: (params?: Params) => openContent(isTeam ? 'teamCourse' : 'course', courseId, params, replace),
    async fetchHasCourse(): Promise<boolean> {
      if (isTeam) {
        const teamCourse = requireData(await getTeamCourseDetail({ courseId }, options))
        return Boolean(teamCourse.isPower)
      }
      const course = requireData(await getCourseDetail({ courseId }, options))
      return getCourseAccess(course).hasCourse
    },
  }
}
