import { ref, watch } from 'vue'
import { examRegistrationOrder } from '@/apis/certificate'
import { useAction, useCover, useLater, useStoppable } from '@/habits'
import { replace, usePage } from '@/navigation'
import { isAgreed, type Choice, type Order } from '@/services/purchase'
import { EXAM_PAGE } from '../places'
import { hasOpenOrder } from './openOrder'
import { useExamPurchase } from './useExamPurchase'
import type { RegistrationForm } from './useRegistrationForm'

const HAS_OPEN_ORDER = 1

/** From the filled form, through the agreement, to the paid order. */
export function useRegistering(form: RegistrationForm) {
  const { certExamId, promoteId, isShare } = usePage().query
  const cover = useCover()
  const later = useLater()
  const upload = useStoppable('上传')
  const reading = ref(false)
  /** Holds for one order: it outlasts a failed upload or request, but not a cancelled sheet. */
  let agreed = false
  let ordered = false

  async function order({ amount }: Choice): Promise<Order | false | null> {
    const filled = await upload(form.send)
    const uncover = cover('提交中...')
    const promoter = isShare === '1' ? promoteId : undefined
    const place = () => examRegistrationOrder({ ...filled, promoteId: promoter ?? '' })
    const isTaken = (answer: Awaited<ReturnType<typeof place>>) => Number(answer?.userOrder) === HAS_OPEN_ORDER
    const first = await place().finally(uncover)
    const placed = isTaken(first) && !(await hasOpenOrder()) ? await place() : first
    const dearer = placed?.orderCode && !isAgreed(amount, placed.totalPrice)
    if (dearer || isTaken(placed)) {
      // The order's own page shows what it costs, and takes the payment.
      later(0, () => replace(EXAM_PAGE.order))
      return false
    }
    if (!placed?.orderCode) return null
    ordered = true
    agreed = false
    return { orderNo: placed.orderCode, orderId: placed.orderId, amount: placed.totalPrice }
  }

  const { purchase, offer } = useExamPurchase(() => certExamId, order)
  watch(
    () => purchase.sheet,
    (sheet) => {
      const cancelled = !sheet && !purchase.locked
      if (cancelled) agreed = false
    },
    { flush: 'sync' },
  )

  const pay = useAction(async () => {
    if (!form.check()) return
    // Whoever comes back without having paid finds the order that was made of this form.
    if (ordered && (await hasOpenOrder())) return void replace(EXAM_PAGE.order)
    if (agreed) void offer(form.total.value)
    else reading.value = true
  })

  function agree() {
    reading.value = false
    agreed = true
    void pay()
  }

  return { purchase, reading, pay, agree }
}
