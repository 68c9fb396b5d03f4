import { ref } from 'vue'
import { requireData } from '@/apis/http'
import { myFishConcern, sendFish } from '@/apis/practice'
import { ZarvicError } from '@/features/programme/errors'
import { useDraft, useSubmission } from '@/composables'
import { toCount } from './comments'
import { NOT_READY, type Discussion, type DiscussionProps } from './useDiscussion'

/** The server's number for a gift to the author of a homework. */
const HOMEWORK_GIFT = 2

/** Gives one fish to the author of the homework, with a message if the user writes one. */
export function useFishGift({ model, keys }: DiscussionProps, discussion: Discussion) {
  const { runSheetAction, guardAction, sheet, sheetError, list, fishCount } = discussion
  const giftFields = {
    activityId: keys.activityId,
    studentId: model.myStudentId,
    typeId: keys.recordId,
    type: HOMEWORK_GIFT,
  }
  const draftKey = `fish:${keys.recordId}`
  const draft = useDraft(
    () => draftKey,
    () => '',
  )
  const message = draft.value
  /** How many fish the user has. */
  const balance = ref(0)
  /**
   * How many more fish this homework could get from the user when the sheet opened. Once one has arrived, there are
   * fewer.
   */
  let usableBefore = 0

  async function openSheet() {
    if (!model.myStudentId) throw new ZarvicError(NOT_READY)
    if (model.myStudentId === model.authorStudentId) throw new ZarvicError('不可以给自己送鱼哦')
    const { fishBalance, fishUsable } = requireData(await myFishConcern(giftFields))
    balance.value = toCount(fishBalance)
    if (!balance.value) throw new ZarvicError('鱼额不足')
    usableBefore = toCount(fishUsable)
    if (!usableBefore) throw new ZarvicError('已达到赠送上限')
    sheet.value = 'fish'
  }

  const submission = useSubmission({
    verb: '赠送',
    draft: {
      getKey: () => (sheet.value === 'fish' ? draftKey : undefined),
      removeSent: draft.removeSent,
    },
    async send(reason, signal) {
      sheetError.value = ''
      await guardAction()
      const response = await sendFish({ ...giftFields, fishCount: 1, reason }, { signal, ignoreToast: true })
      if (!response.data?.flag && !response.flag) throw new ZarvicError('赠送未成功，请重试')
    },
    receiptCheck: {
      takeSnapshot: () => usableBefore,
      async wasReceived(_, usableBeforeSending) {
        const { fishUsable } = requireData(await myFishConcern(giftFields))
        if (usableBeforeSending === undefined) return 'unknown'
        return toCount(fishUsable) < usableBeforeSending
      },
    },
    onRejected: discussion.showError,
    onSuccess() {
      fishCount.value++
      sheet.value = undefined
      void list.reload()
    },
  })

  return {
    balance,
    message,
    isSending: submission.isRunning,
    open: () => runSheetAction(openSheet),
    send: () => submission(message.value.trim()),
  }
}
export type FishGift = ReturnType<typeof useFishGift>
