import { computed, shallowRef, watch } from 'vue'
import { actualCombatClassCreateOrder, actualCombatClassFreeConvertibility } from '@/apis/practice'
import { ORDER_REFUSAL } from '@/apis/records/tickets'
import { showFirstTip } from '@/components/form/firstTip'
import { MISMATCH } from '@/features/tickets/identity'
import { noteTicket, TICKET_RESULT } from '@/features/tickets/orderRecords'
import { useExchange } from '@/features/tickets/useExchange'
import { useAction, useLater } from '@/habits'
import { usePage } from '@/navigation'
import { showModal, toast } from '@/platform/feedback'
import { onReturnUnlessPaying, usePurchase, type Choice } from '@/services/purchase'
import { goHome } from '@/services/wayOut'
import { CLASS_ORDER } from './payTypes'
import type { SignUpForm } from './useSignUpForm'

/** From the button over agreement, confirmation and pay sheet to the ticket; a voucher needs none of the three. */
export function useClassPurchase({ wish, record, member, child, complete, objected, people }: SignUpForm) {
  const { strategyId, activityId, queryType, orderType } = wish
  const page = usePage()
  const later = useLater()
  const form = () => record.data.value!

  /** Only a closed class ends the page: what was filled in is good for the next try. */
  const refusals: Partial<Record<number, () => unknown>> = {
    [ORDER_REFUSAL.PRICE]() {
      toast('门票价格变动，请刷新重试')
      void record.reload()
    },
    [ORDER_REFUSAL.CLOSED]() {
      toast('活动已关闭')
      later(1500, goHome)
    },
    [ORDER_REFUSAL.OWN_IDENTITY]: () => (member.fields.identity.tip = MISMATCH),
    [ORDER_REFUSAL.IDENTITY_USED]: () => toast('该身份证号已被使用'),
    [ORDER_REFUSAL.CHILD_IDENTITY]: () => (child.person.fields.identity.tip = MISMATCH),
  }

  const exchange = useExchange({
    activityId,
    strategyId,
    runKind: wish.runKind,
    async send(whom: ReturnType<typeof people>, signal) {
      const wanted = { strategyId, activityId, activityType: wish.runKind, typeId: form().typeId, ...whom }
      const placed = await actualCombatClassFreeConvertibility(wanted, { signal })
      return refusals[Number(placed?.type)] ?? { ...placed, orderNo: placed?.orderCode }
    },
  })

  const order = ({ method }: Choice) =>
    actualCombatClassCreateOrder({
      activityId: activityId || undefined,
      strategyId,
      activityType: wish.orderKind,
      payType: form().payType,
      price: form().price,
      professorId: wish.promoteId,
      paymentType: method,
      ...people(),
    })

  const purchase = usePurchase('offlineClass', {
    // A deposit and its balance are two purchases.
    product: () => ({ kind: 'practicalClass', id: `${strategyId}-${activityId}-${queryType}`, name: form().title }),
    target: () => TICKET_RESULT,
    async order(choice) {
      const placed = await order(choice)
      if (!placed) return null
      const refuse = refusals[Number(placed.type)]
      if (refuse) {
        refuse()
        return false
      }
      noteTicket(placed.ticketType, placed.activityId)
      return {
        orderNo: placed.orderCode ?? '',
        orderId: placed.orderId,
        amount: placed.isPay === false ? 0 : form().price,
        request: { type: orderType },
        card: { orderType, strategyId, signUpType: Number(orderType === CLASS_ORDER.RETRAIN) },
      }
    },
  })
  const busy = computed(() => purchase.locked || exchange.running.value)
  onReturnUnlessPaying(purchase, () => exchange.running.value || record.reload())
  // Nobody pays another amount than the sheet has shown.
  watch(() => record.data.value?.price, purchase.close)

  const reading = shallowRef(false)
  /** Only until the pay sheet closes. */
  let agreed = false
  watch(
    () => purchase.sheet,
    (sheet) => {
      if (!sheet) agreed = false
    },
  )

  const signUp = useAction(async () => {
    if (!complete.value) return
    if (objected()) return showFirstTip(page)
    if (form().free) return exchange(people())
    reading.value = !agreed
    if (!agreed) return
    const texts = '训练营课程名额有限，请您确认是否参加本次学习，报名成功概不退换'
    if (await showModal({ title: '温馨提示', texts, cancelText: '我再想想', confirmText: '同意' }))
      await purchase.offer({ form: 'plain', queryType, businessId: strategyId, info: { price: form().price } })
  })

  function agree() {
    agreed = true
    reading.value = false
    void signUp()
  }

  return { purchase, busy, reading, signUp, agree }
}
