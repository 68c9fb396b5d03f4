import { ref } from 'vue'
import { RequestError } from '@/apis/http'
import { collectGiftPackage, getGiftPackageList, isReceive } from '@/apis/study'
import { useAction, useHandIn, useRecord } from '@/habits'
import { onceLoggedIn } from '@/habits/useRecord'
import { onReturn } from '@/navigation'
import { dialog, toast } from '@/platform/feedback'
import { confirmPhone } from '@/services/bindPhone'
import { openContent } from '@/services/content'
import { passLogin } from '@/store/gate'
import { playItem } from '@/store/player'
import { oneMore, tenThousand } from '@/utils/numbers'
import { wait } from '@/utils/wait'
import { lengthOf, type GiftPackage } from './packages'

export interface PackageCourse {
  id: number
  title: string
  length: string
  counts: number | string
  playable: boolean
  locked: boolean
}
interface PackageState {
  claimed: boolean
  courses: PackageCourse[]
}

const CLAIMED_MS = 1500
const IN_ORDER = '请按照顺序学习课程，完成上节课作业，除了能帮到其他人，还能领到金钥匙，开启下节课的学习哦！'

/** Whether the member has a package, the claim, and its courses. The server alone says which of them are open. */
export function usePackage({ giftId, playType, kind, inOrder, unplayable }: GiftPackage) {
  /** What was last learned; it stands in when the server turns the question down, as it may for a guest. */
  let claimed = false

  async function load(): Promise<PackageState> {
    claimed = await isReceive({ giftId }).then(Boolean, (error) => {
      if (error instanceof RequestError && error.code !== undefined) return claimed
      throw error
    })
    if (!claimed) return { claimed, courses: [] }
    const found = await getGiftPackageList({ giftId })
    const courses = (found?.giftPackagePojoList ?? []).map((course) => ({
      id: course.courseId,
      title: course.courseTitle,
      length: lengthOf(course.duration),
      counts: tenThousand(course.courseReadCounts ?? 0),
      playable: Boolean(course.playAddr),
      locked: inOrder && !course.unlock,
    }))
    return { claimed: true, courses }
  }
  const record = useRecord(load)

  onReturn(record.reload)
  onceLoggedIn(record.reload)

  const justClaimed = ref(false)
  const collect = useHandIn({
    verb: '领取',
    single: true,
    send: (_: void, signal) => collectGiftPackage({ giftId }, { signal }),
    arrived: () => isReceive({ giftId }).then(Boolean),
    refused: record.reload,
    async done() {
      claimed = justClaimed.value = true
      await wait(CLAIMED_MS)
      justClaimed.value = false
      record.data.value = undefined // the welcome mustn't stay when the list fails
      await record.reload()
    },
  })
  const claim = useAction(async () => {
    if (passLogin() && (await confirmPhone())) await collect()
  })

  function count({ id }: PackageCourse) {
    const courses = record.data.value?.courses ?? []
    record.data.value = {
      claimed: true,
      courses: courses.map((one) => (one.id === id ? { ...one, counts: oneMore(one.counts) } : one)),
    }
  }

  return {
    record,
    claim,
    justClaimed,
    play(course: PackageCourse) {
      if (!course.playable) return toast(unplayable ?? '')
      count(course)
      void playItem({ type: playType, id: course.id, order: 'desc' })
    },
    open(course: PackageCourse) {
      if (course.locked) return void dialog({ title: '提示', text: IN_ORDER, confirmText: '知道了' })
      count(course)
      void openContent(kind, course.id)
    },
  }
}
