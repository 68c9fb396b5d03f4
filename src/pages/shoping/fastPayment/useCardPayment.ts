import { computed, ref } from 'vue'
import { isHandledByApp, RequestError } from '@/apis/http'
import { payConfirm } from '@/apis/payment'
import type { BankCard } from '@/apis/records/payment'
import { useAction, usePageTimeout } from '@/composables'
import { usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { prepayEndpoints, useCardResult } from '@/services/purchase'
import { goBackOrHome } from '@/services/leavePage'
import { toCodeFields, toPayFields, getOrderNo, type PayInfo } from './payInfo'

const MESSAGE_MS = 1000
/** A backslash and the character after it, such as an escaped line break. The bank expects its reference without them. */
const ESCAPED_CHARACTERS = /\\./gs

/**
 * Pays with a bank card: `sendCode` lets the bank send an SMS code, and `confirm` pays with that code. Then this page closes,
 * and the page below shows the result.
 */
export function useCardPayment(info: PayInfo, getCard: () => BankCard | undefined) {
  /** The user is asked for the SMS code. */
  const isCodeDialogOpen = ref(false)
  const page = usePage()
  const cardResult = useCardResult(getOrderNo(info))
  const runLater = usePageTimeout()
  /** The payment to which the latest SMS code belongs. */
  let codePayment:
    | {
        /** Identifies the card. */
        agreeId: string
        /** The bank's reference for the SMS code. */
        thpinfo: string
      }
    | undefined

  const sendCode = useAction(async () => {
    const { agreeId } = getCard() ?? {}
    if (!agreeId) return
    const response = await prepayEndpoints[info.businessType](toCodeFields(info, agreeId))
    if (!response || !('thpinfo' in response)) return toast('验证码没有发出，请稍后再试')
    codePayment = { agreeId, thpinfo: response.thpinfo.replace(ESCAPED_CHARACTERS, '') }
    isCodeDialogOpen.value = true
  })

  /** On another page, the message would seem to be about something else. */
  function toastOnThisPage(text: string) {
    if (!page.view.isClosed) toast(text)
  }

  /** Resolves with whether the bank has confirmed the payment. Rejects if the bank has rejected it. */
  async function pay(smsCode: string): Promise<boolean> {
    const { agreeId, thpinfo } = codePayment!
    // If the app is closed before the response arrives, the payment has to count as unknown.
    cardResult.reportMoneyRequested()
    try {
      await payConfirm(toPayFields(info, agreeId, smsCode, thpinfo), { ignoreToast: true })
      return true
    } catch (error) {
      if (error instanceof RequestError && error.code !== undefined) {
        cardResult.reportResult('unpaid')
        if (!isHandledByApp(error)) toastOnThisPage(error.userMessage)
        throw error
      }
      // The response got lost, so the bank may have taken the money.
      return cardResult.isPaid().catch(() => false)
    }
  }

  const confirm = useAction(
    async (smsCode: string) => {
      isCodeDialogOpen.value = false
      const isPaid = await pay(smsCode)
      if (isPaid) cardResult.reportResult('paid')
      toastOnThisPage(isPaid ? '支付成功' : '银行还没有确认，请稍后查看支付结果')
      runLater(MESSAGE_MS, goBackOrHome)
    },
    { lockAfterSuccess: true },
  )

  return {
    isCodeDialogOpen,
    sendCode,
    confirm,
    busy: computed(() => sendCode.isRunning.value || confirm.isRunning.value),
  }
}
