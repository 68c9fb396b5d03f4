import { computed, ref } from 'vue'
import { isHandledByApp, RequestError } from '@/apis/http'
import { payConfirm } from '@/apis/payment'
import type { BankCard } from '@/apis/records/payment'
import { useAction, usePageTimeout } from '@/composables'
import { usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { prepayEndpoints, useCardResult } from '@/services/purchase'
import { goBackOrHome } from '@/services/leavePage'
import { toPayFields, toSmsCodeFields, getOrderNo, type PayInfo } from './payInfo'

/** How long the page stays open after the message about the payment appears. The message itself stays longer. */
const CLOSE_DELAY_MS = 1000

/**
 * Matches a backslash and the character after it, such as `\n`. The server's response contains the bank's reference with
 * such sequences, but the bank expects it without them.
 */
const ESCAPE_SEQUENCES = /\\./gs

/** What the bank needs, besides the SMS code itself, to recognize the code that it has sent. */
interface SentCode {
  /** Identifies the card. */
  agreeId: string
  /** The bank's reference for the code. */
  thpinfo: string
}

/**
 * Pays with a bank card: `sendCode` asks the bank to send an SMS code, and `payWithCode` pays with that code. Then this
 * page closes, and the page below shows the result.
 */
export function useCardPayment(info: PayInfo, getCard: () => BankCard | undefined) {
  /** Whether the dialog that asks for the SMS code is open. */
  const isCodeDialogOpen = ref(false)
  const page = usePage()
  const cardResult = useCardResult(getOrderNo(info))
  const runLater = usePageTimeout()
  let latestCode: SentCode | undefined

  const sendCode = useAction(async () => {
    const { agreeId } = getCard() ?? {}
    if (!agreeId) return
    const requestPrepayment = prepayEndpoints[info.businessType]
    // For a payment with a card, this request makes the bank send an SMS code.
    const response = await requestPrepayment(toSmsCodeFields(info, agreeId))
    if (!response || !('thpinfo' in response)) {
      toast('验证码没有发出，请稍后再试')
      return
    }
    latestCode = { agreeId, thpinfo: response.thpinfo.replace(ESCAPE_SEQUENCES, '') }
    isCodeDialogOpen.value = true
  })

  /** Shows a toast, unless the user has closed the page: they would think that the text is about another page. */
  function toastOnThisPage(text: string) {
    if (!page.view.isClosed) toast(text)
  }

  /**
   * Pays with the card, and resolves with whether the bank has confirmed the payment. Rejects if the bank has rejected
   * it.
   */
  async function requestPayment(smsCode: string): Promise<boolean> {
    // `sendCode` has set `latestCode` before it opened the dialog for the code.
    const fields = toPayFields(info, { ...latestCode!, smsCode })
    // If the app is closed before the response arrives, the payment has to count as unknown.
    cardResult.reportMoneyRequested()
    try {
      await payConfirm(fields, { ignoreToast: true })
      return true
    } catch (error) {
      // Only a response of the server has a code. Unlike `isRejection`, this includes a missing login.
      const isRejectedByServer = error instanceof RequestError && error.code !== undefined
      if (isRejectedByServer) {
        cardResult.reportResult('unpaid')
        if (!isHandledByApp(error)) toastOnThisPage(error.userMessage)
        throw error
      }
      // The response got lost, so the bank may have taken the money.
      return cardResult.isPaid().catch(() => false)
    }
  }

  const payWithCode = useAction(
    async (smsCode: string) => {
      isCodeDialogOpen.value = false
      const isPaid = await requestPayment(smsCode)
      // Without a report, the payment counts as unknown, and the app asks the server for its result.
      if (isPaid) cardResult.reportResult('paid')
      toastOnThisPage(isPaid ? '支付成功' : '银行还没有确认，请稍后查看支付结果')
      runLater(CLOSE_DELAY_MS, goBackOrHome)
    },
    { lockAfterSuccess: true },
  )

  return {
    isCodeDialogOpen,
    sendCode,
    payWithCode,
    isBusy: computed(() => sendCode.isLocked.value || payWithCode.isLocked.value),
  }
}
