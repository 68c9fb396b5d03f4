import { computed, ref } from 'vue'
import { RequestError } from '@/apis/http'
import { payConfirm } from '@/apis/payment'
import type { BankCard } from '@/apis/records/payment'
import { useAction, useLater } from '@/habits'
import { usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { prepay, useCardOutcome } from '@/services/purchase'
import { goOn } from '@/services/wayOut'
import { codeRequest, confirmation, numberOf, type PayInfo } from './payInfo'

const WORDS_MS = 1000

/** Pays with a card: the bank sends a code, the member types it, and the paying page finds the outcome when it shows again. */
export function useCardPayment(info: PayInfo, card: () => BankCard | undefined) {
  const asking = ref(false)
  const page = usePage()
  const outcome = useCardOutcome(numberOf(info))
  const later = useLater()
  /** The payment that the code is for. */
  let paying: { agreeId: string; thpinfo: string } | undefined

  const sendCode = useAction(async () => {
    const { agreeId } = card() ?? {}
    if (!agreeId) return
    const answer = await prepay[info.businessType](codeRequest(info, agreeId))
    if (!answer || !('thpinfo' in answer)) return toast('验证码没有发出，请稍后再试')
    paying = { agreeId, thpinfo: answer.thpinfo.replace(/\\./gs, '') }
    asking.value = true
  })

  /** On any other page these words would seem to be about another purchase. */
  function say(words: string) {
    if (!page.view.gone) toast(words)
  }

  /** Without an answer the bank may have taken the money all the same. */
  async function confirmed(smsCode: string): Promise<boolean> {
    const { agreeId, thpinfo } = paying!
    outcome.tell('unknown') // until the bank has answered, whatever becomes of the app
    try {
      await payConfirm(confirmation(info, agreeId, smsCode, thpinfo), { ignoreToast: true })
      return true
    } catch (error) {
      if (error instanceof RequestError && error.code !== undefined) {
        outcome.tell('unpaid')
        if (!error.handled) say(error.words)
        throw error
      }
      return outcome.isPaid().catch(() => false)
    }
  }

  const confirm = useAction(
    async (smsCode: string) => {
      asking.value = false
      const paid = await confirmed(smsCode)
      if (paid) outcome.tell('paid')
      say(paid ? '支付成功' : '银行还没有确认，请稍后查看支付结果')
      later(WORDS_MS, goOn)
    },
    { untilGone: true },
  )

  return { asking, sendCode, confirm, busy: computed(() => sendCode.running.value || confirm.running.value) }
}
