import { ref } from 'vue'
import { requireData } from '@/apis/http'
import { myFishConcern, sendFish } from '@/apis/programme'
import { useDraft, useSubmission } from '@/composables'
import { ZarvicError } from '@/features/programme/errors'
import { toCount } from './serverValues'
import { HOMEWORK_NOT_READY_MESSAGE } from './threadPages'
import type { Thread, ThreadProps } from './useThread'
import type { ThreadActions } from './useThreadActions'

/** Value of the request field `type` for a gift to the author of homework. */
const HOMEWORK_GIFT = 2

/**
 * Fish are virtual gifts with which students encourage each other. This lets the user give one to the author of the
 * homework, with an optional message.
 */
export function useFishGift({ model: homework, keys }: ThreadProps, thread: Thread, actions: ThreadActions) {
  const { sheet, sheetError } = actions
  const giftFields = {
    activityId: keys.activityId,
    studentId: homework.myStudentId,
    typeId: keys.recordId,
    type: HOMEWORK_GIFT,
  }
  const draftKey = `fish:${keys.recordId}`
  const messageDraft = useDraft(
    () => draftKey,
    () => '',
  )
  const message = messageDraft.content
  /** How many fish the user has. */
  const balance = ref(0)
  /** How many more fish the user could give to this homework when the sheet opened. */
  let remainingGifts = 0

  async function loadQuota() {
    // `fishUsable` is how many more fish the user can give to this homework.
    const { fishBalance, fishUsable } = requireData(await myFishConcern(giftFields))
    return { balance: toCount(fishBalance), remainingGifts: toCount(fishUsable) }
  }

  async function checkAndOpenSheet() {
    if (!homework.myStudentId) throw new ZarvicError(HOMEWORK_NOT_READY_MESSAGE)
    if (homework.myStudentId === homework.authorStudentId) throw new ZarvicError('不可以给自己送鱼哦')
    const quota = await loadQuota()
    balance.value = quota.balance
    if (!quota.balance) throw new ZarvicError('鱼额不足')
    remainingGifts = quota.remainingGifts
    if (!remainingGifts) throw new ZarvicError('已达到赠送上限')
    actions.openSheet('fish')
  }

  const submitGift = useSubmission({
    verb: '赠送',
    draft: {
      // There is no key before the sheet opens, because `useSubmission` looks for an unconfirmed gift as soon as there
      // is one.
      getKey: () => (sheet.value === 'fish' ? draftKey : undefined),
      removeSent: messageDraft.removeSent,
    },
    async send(sentMessage, signal) {
      sheetError.value = ''
      await actions.assertCanParticipate()
      const fields = { ...giftFields, fishCount: 1, reason: sentMessage }
      const response = await sendFish(fields, { signal, ignoreToast: true })
      // The server sends the flag in one of two places.
      const wasGiven = response.data?.flag || response.flag
      if (!wasGiven) throw new ZarvicError('赠送未成功，请重试')
    },
    lostResponseCheck: {
      takeSnapshot: () => remainingGifts,
      async wasReceived(_message, remainingGiftsBefore) {
        if (remainingGiftsBefore === undefined) return 'unknown'
        // The server lowers the number with each gift.
        const quota = await loadQuota()
        return quota.remainingGifts < remainingGiftsBefore
      },
    },
    onRejected: actions.handleError,
    onSuccess() {
      thread.fishCount.value++
      actions.closeSheet()
      void thread.list.reload() // This also loads the exact number of fish.
    },
  })

  return {
    balance,
    message,
    isSending: submitGift.isLocked,
    openFishSheet: () => actions.openSheetIfAllowed(checkAndOpenSheet),
    submit: () => submitGift(message.value.trim()),
  }
}
export type FishGift = ReturnType<typeof useFishGift>
