import { ref } from 'vue'
import { requireData } from '@/apis/http'
import { myFishConcern, sendFish } from '@/apis/programme'
import { useDraft, useSubmission } from '@/composables'
import { ZarvicError } from '@/features/programme/errors'
import { toCount } from './comments'
import { NOT_READY, type Thread, type ThreadProps } from './useThread'
import type { ThreadActions } from './useThreadActions'

/** The server's number for a gift to the author of homework. */
const HOMEWORK_GIFT = 2

/**
 * Gives a fish to the author of the homework. Students encourage each other with fish. The user can add a message.
 */
export function useFishGift({ model: record, keys }: ThreadProps, thread: Thread, actions: ThreadActions) {
  const { sheet, sheetError } = actions
  const giftFields = {
    activityId: keys.activityId,
    studentId: record.myStudentId,
    typeId: keys.recordId,
    type: HOMEWORK_GIFT,
  }
  const draftKey = `fish:${keys.recordId}`
  const draft = useDraft(
    () => draftKey,
    () => '',
  )
  const message = draft.content
  /** How many fish the user has. */
  const balance = ref(0)
  /**
   * How many more fish the user could give to this homework when the sheet opened. The server lowers this number with
   * each gift, so a lower number means that a gift has arrived.
   */
  let remainingGifts = 0

  async function openSheet() {
    if (!record.myStudentId) throw new ZarvicError(NOT_READY)
    if (record.myStudentId === record.authorStudentId) throw new ZarvicError('不可以给自己送鱼哦')
    const { fishBalance, fishUsable } = requireData(await myFishConcern(giftFields))
    balance.value = toCount(fishBalance)
    if (!balance.value) throw new ZarvicError('鱼额不足')
    remainingGifts = toCount(fishUsable)
    if (!remainingGifts) throw new ZarvicError('已达到赠送上限')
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
      await actions.assertCanParticipate()
      const response = await sendFish({ ...giftFields, fishCount: 1, reason }, { signal, ignoreToast: true })
      // The server sends the flag in one of two places.
      const wasGiven = response.data?.flag || response.flag
      if (!wasGiven) throw new ZarvicError('赠送未成功，请重试')
    },
    lostResponseCheck: {
      takeSnapshot: () => remainingGifts,
      async wasReceived(_, remainingGiftsBefore) {
        const { fishUsable } = requireData(await myFishConcern(giftFields))
        if (remainingGiftsBefore === undefined) return 'unknown'
        return toCount(fishUsable) < remainingGiftsBefore
      },
    },
    onRejected: actions.showError,
    onSuccess() {
      thread.fishCount.value++
      sheet.value = undefined
      void thread.list.reload()
    },
  })

  return {
    balance,
    message,
    isSending: submission.isRunning,
    openFishSheet: () => actions.runSheetAction(openSheet),
    sendFish: () => submission(message.value.trim()),
  }
}
export type FishGift = ReturnType<typeof useFishGift>
