import { computed, ref } from 'vue'
import { RequestError } from '@/apis/http'
import { payConfirm } from '@/apis/payment'
import type { CardAnswer } from '@/apis/records/payment'
import type { BankCard } from '@/apis/records/payment'
import { useAction, useLater } from '@/habits'
import { toast } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { isPaid, leaveCardWord, prepay } from '@/services/purchase'
import { goOn } from '@/services/wayOut'
import { codeRequest, confirmation, type PayInfo } from './payInfo'

const WORDS_MS = 1000

/** Pays with a card: the bank sends a code, the member types it, and the paying page finds the outcome when it shows again. */
export function useCardPayment(info: PayInfo, card: () => BankCard | undefined) {
  const asking = ref(false)
  const later = useLater()
  /** The payment that the code is for. */
  let paying: { agreeId: string; thpinfo: string } | undefined

  const sendCode = useAction(async () => {
    const { agreeId } = card() ?? {}
    if (!agreeId || !info.businessType) return
    const { thpinfo } = (await prepay[info.businessType](codeRequest(info, agreeId))) as CardAnswer
    paying = { agreeId, thpinfo: thpinfo.replace(/\\./gs, '') }
    asking.value = true
  })

  /** Without an answer the bank may have taken the money all the same. */
  async function confirmed(smsCode: string): Promise<boolean> {
    const { agreeId, thpinfo } = paying!
    leaveCardWord('unknown') // until the bank has answered, whatever becomes of the app
    try {
      await payConfirm(confirmation(info, agreeId, smsCode, thpinfo))
      return true
    } catch (error) {
      if (error instanceof RequestError && error.code !== undefined) {
        leaveCardWord('unpaid')
        throw error
      }
      const order = {
        orderNo: info.orderNO || info.orderCode || '',
        method: 7,
        queryType: storage.get<number>('queryType'),
        businessId: storage.get<number>('businessId'),
      }
      return isPaid(order).catch(() => false)
    }
  }

  const confirm = useAction(
    async (smsCode: string) => {
      asking.value = false
      const paid = await confirmed(smsCode)
      if (paid) leaveCardWord('paid')
      toast(paid ? '支付成功' : '银行还没有确认，请稍后查看支付结果')
      later(WORDS_MS, goOn)
    },
    { untilGone: true },
  )

  return { asking, sendCode, confirm, busy: computed(() => sendCode.running.value || confirm.running.value) }
}
