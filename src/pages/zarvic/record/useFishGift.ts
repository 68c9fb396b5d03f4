import { ref } from 'vue'
import { required } from '@/apis/http'
import { myFishConcern, sendFish } from '@/apis/practice'
import { ZarvicError } from '@/features/programme/errors'
import { useDraft, useHandIn } from '@/habits'
import { countOf } from './comments'
import { NOT_READY, type Discussion, type DiscussionProps } from './useDiscussion'

const FOR_HOMEWORK = 2

/** One fish for the homework's author, with a message if the giver likes. */
export function useFishGift({ model, keys }: DiscussionProps, discussion: Discussion) {
  const { act, admit, sheet, sheetError, list, fishCount } = discussion
  const gift = { activityId: keys.activityId, studentId: model.myStudentId, typeId: keys.recordId, type: FOR_HOMEWORK }
  const about = `fish:${keys.recordId}`
  const draft = useDraft(
    () => about,
    () => '',
  )
  const balance = ref(0)
  /** How many fish this homework could still get when the sheet opened: by that a fish without an answer is found. */
  let usable = 0

  async function open() {
    if (!model.myStudentId) throw new ZarvicError(NOT_READY)
    if (model.myStudentId === model.authorStudentId) throw new ZarvicError('不可以给自己送鱼哦')
    const { fishBalance, fishUsable } = required(await myFishConcern(gift))
    balance.value = countOf(fishBalance)
    if (!balance.value) throw new ZarvicError('鱼额不足')
    usable = countOf(fishUsable)
    if (!usable) throw new ZarvicError('已达到赠送上限')
    sheet.value = 'fish'
  }

  const give = useHandIn({
    verb: '赠送',
    box: {
      name: () => (sheet.value === 'fish' ? about : undefined),
      empty: (reason: string) => draft.taken('done', reason),
    },
    before: () => usable,
    async send(reason, signal) {
      sheetError.value = ''
      await admit()
      const answer = await sendFish({ ...gift, fishCount: 1, reason }, { signal, ignoreToast: true })
      if (!answer.data?.flag && !answer.flag) throw new ZarvicError('赠送未成功，请重试')
    },
    async arrived(_, before) {
      const { fishUsable } = required(await myFishConcern(gift))
      return before === undefined ? undefined : countOf(fishUsable) < before
    },
    refused: discussion.refused,
    done() {
      fishCount.value++
      sheet.value = undefined
      void list.reload()
    },
  })

  return {
    balance,
    reason: draft.value,
    running: give.running,
    open: () => act(open),
    send: () => give(draft.value.value.trim()),
  }
}
export type FishGift = ReturnType<typeof useFishGift>
