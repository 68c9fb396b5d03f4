import { requireData } from '@/apis/http'
import { getCourseDetail } from '@/apis/lessons'
import { getTeamCourseDetail } from '@/apis/team'
import { usePageTimeout } from '@/composables'
import { getCourseAccess } from '@/features/lessons/courseAccess'
import { replace, usePage, type Params } from '@/navigation'
import { openContent } from '@/services/content'
import { getUserId, isLoggedIn } from '@/store/session'

interface GiftedCourseOptions {
  /** Whether the course belongs to a team column. */
  isTeamCourse: boolean
  /** The user who gives the course away. */
  givingUserId?: string
}

/**
 * The course behind a gift, for the page on which the user claims it: opens the course, and checks whether the user has
 * it already.
 */
export function useGiftedCourse({ isTeamCourse, givingUserId }: GiftedCourseOptions) {
  const { courseId } = usePage().query
  const runLater = usePageTimeout()

  /** Replaces the page by that of the course. */
  function openCourse({ params, delayMs = 0 }: { params?: Params; delayMs?: number } = {}) {
    const kind = isTeamCourse ? 'teamCourse' : 'course'
    // Needed even without a delay, because `runLater` also waits until no other page covers this one.
    runLater(delayMs, () => openContent(kind, courseId, params, replace))
  }

  /** Asks the server whether the user has the course. */
  async function checkOwnership(): Promise<boolean> {
    const options = { ignoreToast: true } // A toast would cover the message about the gift.
    if (isTeamCourse) {
      const teamCourse = requireData(await getTeamCourseDetail({ courseId }, options))
      return Boolean(teamCourse.isPower)
    }
    const course = requireData(await getCourseDetail({ courseId }, options))
    return getCourseAccess(course).hasCourse
  }

  /**
   * Opens the course if the user has it already, and resolves with whether that is so. This is for users who open the
   * link again to find a course that they have claimed before. For the giver, the course never opens. If the check fails,
   * the page stays open, too.
   */
  async function openCourseIfOwned(): Promise<boolean> {
    const isGiver = String(getUserId()) === givingUserId
    if (!isLoggedIn() || isGiver) return false
    const isOwned = await checkOwnership().catch(() => false)
    if (isOwned) openCourse()
    return isOwned
  }

  return { openCourse, checkOwnership, openCourseIfOwned }
}
