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
  /** The course belongs to a team column. The gift then belongs to the giver's order for the column. */
  isTeam: boolean
  detail: Readonly<Ref<GivingCourseDetail | undefined>>
  /** The friends who have claimed the course. */
  claims: PagedListState<Numbered<GiftClaim>>
  /** Why the gift is no longer available. Empty while it is available. */
  endMessage: Readonly<Ref<string>>
  /** Shows why the gift is no longer available, and then opens the home tab. */
  endGift(message: string): void
}

/**
 * Loads the gift that the query of the page describes. Without `givingUserId`, the user who is logged in is the giver.
 */
export function useGift(givingUserId?: string): Gift {
  const { courseId, orderId = '', isTeam: teamParam } = usePage().query
  const isTeam = teamParam === 'team'
  const runLater = usePageTimeout()
  const detail = shallowRef<GivingCourseDetail>()
  const endMessage = ref('')

  function endGift(message: string) {
    endMessage.value = message
    toast(message)
    runLater(MESSAGE_READING_MS, () => relaunch('pages/index/Index'))
  }

  // The server sends the gift again with every page of its claims.
  const claims: Gift['claims'] = usePagedList({
    size: 20,
    getKey: ({ rowNumber }) => rowNumber,
    async load({ page, size }) {
      const request = { courseId, givingUserId, pageNumber: page, pageSize: size }
      const response = isTeam
        ? await getTeamGivingCourseDetail({ ...request, orderId })
        : await getGivingCourseDetail(request)
      const gift = requireData(response)
      const isWithdrawn = gift.courseShelves === 0
      if (isWithdrawn) {
        endGift('课程已下架')
        return []
      }
      detail.value = { ...gift, courseId: requireData(gift.courseId) }
      const { givingUsersPojoList: claimRows, getNum: claimCount } = gift
      return { rows: numberRows(claimRows, page, size), total: claimCount }
    },
  })

  return { isTeam, detail, claims, endMessage, endGift }
}
