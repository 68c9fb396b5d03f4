import { ref, shallowRef, type Ref } from 'vue'
import { getGivingCourseDetail, getTeamGivingCourseDetail } from '@/apis/catalogue'
import { requireData } from '@/apis/http'
import type { GiftClaim, GivingCourseDetail } from '@/apis/records/gifts'
import { usePageTimeout, usePagedList, type PagedListState } from '@/composables'
import { relaunch, usePage } from '@/navigation'
import { toast, MESSAGE_READING_MS } from '@/platform/feedback'
import { numberRows, type Numbered } from '@/utils/lists'

/** A course that a user gives to friends. */
export interface Gift {
  /** Whether the course is part of a team column. Then the link also contains the giver's order for that column. */
  isTeam: boolean
  detail: Readonly<Ref<GivingCourseDetail | undefined>>
  /** The friends who have claimed the course. */
  claims: PagedListState<Numbered<GiftClaim>>
  /** Why the gift is no longer available. Empty while it is available. */
  unavailableMessage: Readonly<Ref<string>>
  /** Shows why the gift is no longer available, and then opens the home tab. */
  leaveUnavailableGift(message: string): void
}

/**
 * Loads the gift that the query of the page describes. Without `givingUserId`, the user who is logged in is the giver.
 */
export function useGift(givingUserId?: string): Gift {
  const { query } = usePage()
  const { courseId, orderId = '' } = query
  const isTeam = query.isTeam === 'team'
  const runLater = usePageTimeout()
  const detail = shallowRef<GivingCourseDetail>()
  const unavailableMessage = ref('')

  function leaveUnavailableGift(message: string) {
    unavailableMessage.value = message
    toast(message)
    runLater(MESSAGE_READING_MS, () => relaunch('pages/index/Index'))
  }

  // Each page of claims also contains the gift itself, so the same request loads both.
  const claims: Gift['claims'] = usePagedList({
    size: 20,
    getKey: ({ rowNumber }) => rowNumber, // Claims have no id.
    async load({ page, size, isLatest }) {
      const fields = { courseId, givingUserId, pageNumber: page, pageSize: size }
      const response = isTeam
        ? await getTeamGivingCourseDetail({ ...fields, orderId })
        : await getGivingCourseDetail(fields)
      const newDetail = requireData(response)
      if (!isLatest()) return []
      const isWithdrawn = newDetail.courseShelves === 0
      if (isWithdrawn) {
        leaveUnavailableGift('课程已下架')
        return []
      }
      detail.value = { ...newDetail, courseId: requireData(newDetail.courseId) }
      const { givingUsersPojoList: claimRows, getNum: claimCount } = newDetail
      return { rows: numberRows(claimRows, page, size), total: claimCount }
    },
  })

  return { isTeam, detail, claims, unavailableMessage, leaveUnavailableGift }
}
