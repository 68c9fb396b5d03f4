import { ref, shallowRef, type Ref } from 'vue'
import { requireData, type Fields } from '@/apis/http'
import type { GiftClaim, GivingCourseDetail } from '@/apis/records/catalogue'
import { getGivingCourseDetail, getTeamGivingCourseDetail } from '@/apis/study'
import { usePageTimeout, usePagedList, type PagedListState } from '@/composables'
import { relaunch, usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { numberRows, type Numbered } from '@/utils/lists'

export interface Gift {
  /** The course belongs to a team, and the gift to an order. */
  isTeam: boolean
  detail: Readonly<Ref<GivingCourseDetail | undefined>>
  /** The users who have taken the course. */
  claims: PagedListState<Numbered<GiftClaim>>
  /** Why the gift isn't available any more, or empty. */
  endMessage: Readonly<Ref<string>>
  /** Shows why the gift isn't available any more, and then opens the home tab. */
  endGift(message: string): void
}

const MESSAGE_READING_MS = 1500

/**
 * Loads the gift that the page's query names: a course that a user gives to their friends. `giver` is sent with the
 * request.
 */
export function useGift(giver: Fields = {}): Gift {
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

  const claims: Gift['claims'] = usePagedList({
    size: 20,
    key: ({ rowNumber }) => rowNumber,
    async load({ page, size }) {
      const request = { courseId, ...giver, pageNumber: page, pageSize: size }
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
