import { computed, ref } from 'vue'
import { required } from '@/apis/http'
import { myFishConcern, sendFish } from '@/apis/practice'
import { ZarvicError } from '@/features/programme/errors'
import { countOf } from './comments'
import { NOT_READY, type Discussion, type DiscussionProps } from './useDiscussion'

const FOR_HOMEWORK = 2

/** One fish for the homework's author. Its message is kept only while the page lives. */
export function useFishGift({ model, keys, drafts }: DiscussionProps, { act, sheet, list, fishCount }: Discussion) {
  const gift = { activityId: keys.activityId, studentId: model.myStudentId, typeId: keys.recordId, type: FOR_HOMEWORK }
  const balance = ref(0)
  const reason = computed({ get: () => drafts.fish ?? '', set: (typed) => (drafts.fish = typed) })

  /** How many fish this homework could still get when the sheet opened. */
  let usable = 0
  let unanswered = false

  async function open() {
    if (!model.myStudentId) throw new ZarvicError(NOT_READY)
    if (model.myStudentId === model.authorStudentId) throw new ZarvicError('不可以给自己送鱼哦')
    const { fishBalance, fishUsable } = required(await myFishConcern(gift))
    balance.value = countOf(fishBalance)
    if (!balance.value) throw new ZarvicError('鱼额不足')
    usable = countOf(fishUsable)
    if (!usable) throw new ZarvicError('已达到赠送上限')
    unanswered = false
    sheet.value = 'fish'
  }

  /** A fish whose answer was lost may have arrived: the quota tells, before a second one goes. */
  async function handOver() {
    if (unanswered && Number(required(await myFishConcern(gift)).fishUsable) < usable) return
    unanswered = true
    const answer = await sendFish({ ...gift, fishCount: 1, reason: reason.value.trim() })
    unanswered = false
    if (!answer.data?.flag && !answer.flag) throw new ZarvicError('赠送未成功，请重试')
  }

  async function give() {
    await handOver()
    fishCount.value++
    reason.value = ''
    sheet.value = undefined
    void list.reload()
  }

  return { balance, reason, open: () => act(open), send: () => act(give) }
}
export type FishGift = ReturnType<typeof useFishGift>
