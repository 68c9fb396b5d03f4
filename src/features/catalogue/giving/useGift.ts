import { ref, shallowRef, type Ref } from 'vue'
import { getGivingCourseDetail, getTeamGivingCourseDetail } from '@/apis/catalogue'
import { requireData } from '@/apis/http'
import type { GiftClaim, CourseGift } from '@/apis/records/gifts'
import { usePageTimeout, usePagedList, type PagedListState } from '@/composables'
import { relaunch, usePage } from '@/navigation'
import { toast, MESSAGE_READING_MS } from '@/platform/feedback'
import { numberRows, type Numbered } from '@/utils/lists'

/** A course that a user gives to friends. */
export interface Gift {
  /** Whether the course is part of a team column. */
  isTeam: boolean
  detail: Readonly<Ref<CourseGift | undefined>>
  /** The friends who have claimed the course. */
  claims: PagedListState<Numbered<GiftClaim>>
  /** Why the gift is no longer available. Empty while it is available. */
  unavailableMessage: Readonly<Ref<string>>
  /** Shows why the gift is no longer available, and then opens the home tab. */
  leaveWithMessage(message: string): void
}

/** Loads the gift that the query of the page describes. Without `giverId`, the user who is logged in is the giver. */
export function useGift(giverId?: string): Gift {
  const { query } = usePage()
  // Only the links to courses of a team column contain `orderId`, the giver's order for that column.
  const { courseId, orderId = '' } = query
  const isTeam = query.isTeam === 'team' // Other links don't contain this parameter.
  const runLater = usePageTimeout()
  const detail = shallowRef<CourseGift>()
  const unavailableMessage = ref('')

  function leaveWithMessage(message: string) {
    unavailableMessage.value = message
    toast(message)
    runLater(MESSAGE_READING_MS, () => relaunch('pages/index/Index'))
  }

  async function fetchGift(pageNumber: number, pageSize: number) {
    const fields = { courseId, givingUserId: giverId, pageNumber, pageSize }
    const response = isTeam
      ? await getTeamGivingCourseDetail({ ...fields, orderId })
      : await getGivingCourseDetail(fields)
    return requireData(response)
  }

  function showGift(newDetail: CourseGift) {
    const isWithdrawn = newDetail.courseShelves === 0
    if (isWithdrawn) {
      leaveWithMessage('课程已下架')
      return
    }
    requireData(newDetail.courseId) // Without the id, nobody could claim the course. The page then shows an error.
    detail.value = newDetail
  }

  // Each page of claims also contains the gift itself, so the same request loads both.
  const claims = usePagedList<Numbered<GiftClaim>>({
    size: 20,
    getKey: ({ rowNumber }) => rowNumber, // Claims have no id.
    async load({ page, size, isLatest }) {
      const response = await fetchGift(page, size)
      if (isLatest()) showGift(response)
      const { givingUsersPojoList: claimRows, getNum: claimCount } = response
      return { rows: numberRows(claimRows, page, size), total: claimCount }
    },
  })

  return { isTeam, detail, claims, unavailableMessage, leaveWithMessage }
}
