import { requireData } from '@/apis/http'
import { getCourseDetail } from '@/apis/lessons'
import { getTeamCourseDetail } from '@/apis/team'
import { usePageTimeout } from '@/composables'
import { getCourseAccess } from '@/features/lessons/courseAccess'
import { replace, usePage, type Params } from '@/navigation'
import { openContent } from '@/services/content'
import { getUserId, isLoggedIn } from '@/store/session'

interface GiftedCourseOptions {
  /** The course belongs to a team column. */
  isTeam: boolean
  /** The user who gives the course away. */
  givingUserId?: string
}

/** For the page on which a friend claims a course: opens the course, and checks whether the friend has it. */
export function useGiftedCourse({ isTeam, givingUserId }: GiftedCourseOptions) {
  const { courseId } = usePage().query
  const runLater = usePageTimeout()

  /**
   * Replaces the page by that of the course. If another page is open above this one, the user has to close it first.
   */
  function openCourse(params?: Params, delayMs = 0) {
    runLater(delayMs, () => openContent(isTeam ? 'teamCourse' : 'course', courseId, params, replace))
  }

  async function fetchHasCourse(): Promise<boolean> {
    const options = { ignoreToast: true } // A toast would cover the message about the gift.
    if (isTeam) {
      const teamCourse = requireData(await getTeamCourseDetail({ courseId }, options))
      return Boolean(teamCourse.isPower)
    }
    const course = requireData(await getCourseDetail({ courseId }, options))
    return getCourseAccess(course).hasCourse
  }

  /** For users who have claimed the course before, and open the link again to find it. */
  async function openCourseIfOwned(): Promise<'opened' | 'notOwned'> {
    const isGiver = String(getUserId()) === givingUserId
    if (!isLoggedIn() || isGiver) return 'notOwned'
    const hasCourse = await fetchHasCourse().catch(() => false)
    if (!hasCourse) return 'notOwned'
    openCourse()
    return 'opened'
  }

  return { openCourse, fetchHasCourse, openCourseIfOwned }
}
