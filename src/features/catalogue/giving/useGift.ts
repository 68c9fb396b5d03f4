import { ref, shallowRef, type Ref } from 'vue'
import { requireData } from '@/apis/http'
import type { GiftClaim, GivingCourseDetail } from '@/apis/records/catalogue'
import { getGivingCourseDetail, getTeamGivingCourseDetail } from '@/apis/study'
import { usePageTimeout, usePagedList, type PagedListState } from '@/composables'
import { relaunch, usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { numberRows, type Numbered } from '@/utils/lists'

/** A course that a user gives to friends. */
export interface Gift {
  /** The course belongs to a team column, and the gift to the order with which the giver has bought the column. */
  isTeam: boolean
  detail: Readonly<Ref<GivingCourseDetail | undefined>>
  /** The friends who have claimed the course. */
  claims: PagedListState<Numbered<GiftClaim>>
  /** Why the gift is no longer available. Empty while it is available. */
  endMessage: Readonly<Ref<string>>
  /** Shows why the gift is no longer available, and then opens the home tab. */
  endGift(message: string): void
}

const MESSAGE_READING_MS = 1500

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
    key: ({ rowNumber }) => rowNumber,
    async load({ page, size }) {
      const request = { courseId, givingUserId, pageNumber: page, pageSize: size }
      const response = isTeam
        ? await getTeamGivingCourseDetail({ ...request, orderId })
        : await getGivingCourseDetail(request)
      const gift = requireData(response)
      if (gift.courseShelves === 0) {
        endGift('课程已下架')
        return []
      }
      detail.value = { ...gift, courseId: requireData(gift.courseId) }
      return { rows: numberRows(gift.givingUsersPojoList, page, size), total: gift.getNum }
    },
  })

  return { isTeam, detail, claims, endMessage, endGift }
}
