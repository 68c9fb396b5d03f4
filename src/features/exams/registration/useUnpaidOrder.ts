import { examRegistrationCancelOrder, examRegistrationPayDetail } from '@/apis/certificate'
import { useClosing } from '@/features/training/useClosing'
import { inSeconds, useCountdown, useLater, useRecord } from '@/habits'
import { replace } from '@/navigation'
import { toast } from '@/platform/feedback'
import { onReturnUnlessPaying } from '@/services/purchase'
import { examAddress } from '../places'
import { useExamPurchase } from './useExamPurchase'

/** The member's one order that waits to be paid. `closes` is missing where its time was up when it was read. */
export function useUnpaidOrder() {
  const later = useLater()
  const record = useRecord(async () => {
    const found = await examRegistrationPayDetail()
    const seconds = Number(found?.surplusTime)
    return { order: found?.orderCode ? found : undefined, closes: seconds > 0 ? inSeconds(seconds) : undefined }
  })
  const { left, over } = useCountdown(() => record.data.value?.closes)
  const order = () => record.data.value?.order

  const { purchase, offer } = useExamPurchase(
    () => order()?.certExamId ?? '',
    () => {
      const open = order()
      return open ? { orderNo: open.orderCode, amount: open.price } : false
    },
  )

  const pay = () => offer(order()?.price, record.data.value?.closes)

  const closing = useClosing({
    send: ({ orderNo }: { orderNo: string; examId: number; says: string }, signal) =>
      examRegistrationCancelOrder({ orderCode: orderNo }, { signal }),
    open: async () => (await examRegistrationPayDetail())?.orderCode,
    untilGone: true,
    done({ says, examId }) {
      toast(says)
      later(1500, () => replace(examAddress(examId)))
    },
  })
  function cancel(says: string) {
    const { orderCode: orderNo, certExamId: examId } = order()!
    return closing({ orderNo, examId, says })
  }
  onReturnUnlessPaying(purchase, () => closing.running.value || record.reload())

  return { record, left, over, purchase, pay, cancel, cancelling: closing.running }
}
