import { ref, shallowRef, type Ref } from 'vue'
import { required, type Fields } from '@/apis/http'
import type { GiftClaim, GivingCourseDetail } from '@/apis/records/catalogue'
import { getGivingCourseDetail, getTeamGivingCourseDetail } from '@/apis/study'
import { useLater, usePaged, type Paged } from '@/habits'
import { relaunch, usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { placed, type Placed } from '@/utils/lists'

export interface Gift {
  /** The course is one of a team column, and the gift belongs to the order for that. */
  isTeam: boolean
  detail: Readonly<Ref<GivingCourseDetail | undefined>>
  claims: Paged<Placed<GiftClaim>>
  /** Why the gift is gone. */
  gone: Readonly<Ref<string>>
  /** Says so, and leaves for the home tab. */
  end(words: string): void
}

const LEAVE_MS = 1500

/** The course that the page's address gives away, and who has taken it so far. */
export function useGift(giver: Fields = {}): Gift {
  const { courseId, orderId = '', isTeam: team } = usePage().query
  const isTeam = team === 'team'
  const later = useLater()
  const detail = shallowRef<GivingCourseDetail>()
  const gone = ref('')

  function end(words: string) {
    gone.value = words
    toast(words)
    later(LEAVE_MS, () => relaunch('pages/index/Index'))
  }

  const claims: Gift['claims'] = usePaged({
    size: 20,
    key: ({ place }) => place,
    async load({ page, size }) {
      const ask = { courseId, ...giver, pageNumber: page, pageSize: size }
      const found = required(
        await (isTeam ? getTeamGivingCourseDetail({ ...ask, orderId }) : getGivingCourseDetail(ask)),
      )
      if (found.courseShelves === 0) {
        end('课程已下架')
        return []
      }
      detail.value = { ...found, courseId: required(found.courseId) }
      return { rows: placed(found.givingUsersPojoList, page, size), total: found.getNum }
    },
  })

  return { isTeam, detail, claims, gone, end }
}
