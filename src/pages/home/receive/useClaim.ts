import { computed, ref, watch } from 'vue'
import { untold } from '@/apis/http'
import { givingLesson, teamGivingLesson } from '@/apis/study'
import { useGift } from '@/features/catalogue/giving/useGift'
import { useAction, useCover, useLater } from '@/habits'
import { replace, setTitle, usePage, type Params } from '@/navigation'
import { toast } from '@/platform/feedback'
import { CAME_BY, noteCameBy, openContent } from '@/services/content'
import { setPromoteId } from '@/services/promotion'
import { passPhone } from '@/store/gate'
import { closePlayer } from '@/store/player'
import { wait } from '@/utils/wait'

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

  watch(detail, (found) => {
    // Nobody needs to claim a free course.
    if (found?.courseBeFree) later(0, openCourse)
    else setTitle('领取课程', page)
  })

  /** Answers whether the link still held. */
  async function take(): Promise<boolean> {
    const { courseId: pkId, columnId } = detail.value!
    if (isTeam) return !(await teamGivingLesson({ givingUserId, pkId, orderId })).data?.isOverdue
    await givingLesson({ columnId, givingUserId, type: 'course', pkId })
    return true
  }

  const taken = ref(false)
  const receive = useAction(async () => {
    if (taken.value || !passPhone()) return
    try {
      if (!(await take().finally(cover()))) return gift.end('领取链接已过期')
    } catch (error) {
      toast(untold(error))
      // Somebody else may have been quicker.
      await wait(PAUSE_MS)
      return void gift.claims.reload()
    }
    taken.value = true
    noteCameBy(CAME_BY.GIFT, courseId)
    closePlayer() // it may hold the course's sample
    toast('领取成功')
    later(PAUSE_MS, () => openCourse(isTeam ? undefined : { entry: 'receive' }))
  })

  return { gift, receive, busy: computed(() => receive.running.value || taken.value) }
}
