import { watch } from 'vue'
import { required } from '@/apis/http'
import { getCourseDetail, getTeamCourseDetail, givingLesson, teamGivingLesson } from '@/apis/study'
import { useGift } from '@/features/catalogue/giving/useGift'
import { standingOf } from '@/features/lessons/bars'
import { useCover, useHandIn, useLater } from '@/habits'
import { replace, setTitle, usePage, type Params } from '@/navigation'
import { toast } from '@/platform/feedback'
import { CAME_BY, noteCameBy, openContent } from '@/services/content'
import { setPromoteId } from '@/services/promotion'
import { passPhone } from '@/store/gate'
import { closePlayer } from '@/store/player'
import { isLoggedIn, userId } from '@/store/session'

const PAUSE_MS = 1000

/** A friend takes one place of a gift. The link's promoter is the giver. */
export function useClaim() {
  const page = usePage()
  const { courseId, orderId, promoteId: givingUserId } = page.query
  setPromoteId(givingUserId)
  const later = useLater()
  const cover = useCover()

  const gift = useGift({ givingUserId })
  const { isTeam, detail } = gift
  const openCourse = (more?: Params) => openContent(isTeam ? 'teamCourse' : 'course', courseId, more, replace)

  /** Whether the member may study the course already. A refusal here mustn't lie over the words about the gift. */
  async function hasCourse(): Promise<boolean> {
    const quiet = { ignoreToast: true }
    if (isTeam) return Boolean(required(await getTeamCourseDetail({ courseId }, quiet)).isPower)
    return standingOf(required(await getCourseDetail({ courseId }, quiet))).hasCourse
  }
  /** Whoever took one of the places comes back by the same link, also after the last one has gone. */
  async function leadOn(): Promise<boolean> {
    const isFriend = isLoggedIn() && String(userId()) !== givingUserId
    const leads = isFriend && (await hasCourse().catch(() => false))
    if (leads) later(0, openCourse)
    return leads
  }

  watch(detail, (found) => {
    // Nobody needs to claim a free course.
    if (found?.courseBeFree) return later(0, openCourse)
    setTitle('领取课程', page)
    if (found?.getUnclaimed === 0) void leadOn()
  })

  const claim = useHandIn({
    verb: '领取',
    single: true,
    untilGone: true,
    send(_: void, signal) {
      const { courseId: pkId, columnId } = detail.value!
      const sent = isTeam
        ? teamGivingLesson({ givingUserId, pkId, orderId }, { signal })
        : givingLesson({ columnId, givingUserId, type: 'course', pkId }, { signal })
      return sent.finally(cover())
    },
    arrived: hasCourse,
    // They may have taken one before, or somebody else was quicker.
    refused: async () => (await leadOn()) || later(PAUSE_MS, gift.claims.reload),
    done(_, answer) {
      if (isTeam && (answer?.data as { isOverdue?: boolean } | null)?.isOverdue) return gift.end('领取链接已过期')
      noteCameBy(CAME_BY.GIFT, courseId)
      closePlayer() // it may hold the course's sample
      toast('领取成功')
      later(PAUSE_MS, () => openCourse(isTeam ? undefined : { entry: 'receive' }))
    },
  })

  return { gift, receive: async () => passPhone() && claim(), busy: claim.running }
}
