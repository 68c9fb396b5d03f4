import { computed, ref } from 'vue'
import { isRefusal, RequestError, required } from '@/apis/http'
import { createTrainAccMealOrder, getTrainAccMealConfig, getTrainingTicketDetail } from '@/apis/study'
import { useLater, useRecord } from '@/habits'
import { push, replace, usePage } from '@/navigation'
import { isAgreed, onReturnUnlessPaying, QUERY_TYPE, tellPrice, type Choice } from '@/services/purchase'
import { centsOf, fromCents, toCents } from '@/utils/prices'
import { statusOrNone } from '../status'
import type { Project } from '../useProject'
import { useLodgingPayment } from './useLodgingPayment'

/** What a camp offers for bed and meals, and the order of it. A member who has one already is led to that. */
export function useLodging(project: Project) {
  const { query } = usePage()
  const later = useLater()
  const { ticketId, pages } = project
  const orderPage = `${pages.lodgingDetail}?ticketId=${ticketId}`

  const record = useRecord(async () => {
    if (Number(query.readonly) === 1) project.moveTo(orderPage)
    project.needTicketId()
    const [ticket, config, status] = await Promise.all([
      getTrainingTicketDetail({ trainingTicketId: ticketId }).then(required),
      getTrainAccMealConfig({ ticketId }),
      statusOrNone(ticketId),
    ])
    project.checkProject(ticket.trainType)
    if (status.hasAccMealOrder || status.hasPendingAccMealOrder) project.moveTo(orderPage)
    // The bed may cost nothing, and has no price then.
    if (config?.accommodationAmount === undefined && !config?.mealConfigList?.length)
      throw new RequestError('住宿餐费暂未开放')
    return config
  })

  const tickedIds = ref<number[]>([])
  /** In the order in which they were ticked, without those that a reload has taken away. */
  const meals = computed(() =>
    tickedIds.value.flatMap((id) => record.data.value?.mealConfigList?.find((meal) => meal.id === id) ?? []),
  )
  function tick(id: number, on: boolean) {
    tickedIds.value = on ? [...tickedIds.value, id] : tickedIds.value.filter((one) => one !== id)
  }
  const total = computed(() => {
    const room = centsOf(record.data.value?.accommodationAmount)
    return fromCents(meals.value.reduce((sum, { mealAmount }) => sum + centsOf(mealAmount), room))
  })

  async function order(choice: Choice) {
    const placed = await createTrainAccMealOrder({ ticketId, mealIds: meals.value.map(({ id }) => id).join(',') })
    if (!placed?.orderCode) throw new RequestError('下单失败')
    const free = toCents(placed.price) === 0
    if (!isAgreed(choice.amount, placed.price)) {
      await tellPrice(placed.price)
      later(0, () => replace(orderPage))
      return false
    }
    return {
      orderNo: placed.orderCode,
      orderId: placed.orderId,
      amount: placed.price,
      target: free ? orderPage : undefined,
    }
  }

  const purchase = useLodgingPayment(project, {
    order,
    stranded: (_, failure) => isRefusal(failure) && later(0, () => push(orderPage)),
  })
  onReturnUnlessPaying(purchase, record.reload)

  const pay = () =>
    toCents(total.value) === 0
      ? purchase.pay({ amount: total.value })
      : purchase.offer({ queryType: QUERY_TYPE.LODGING, businessId: ticketId, info: { price: total.value } })

  return { record, tickedIds, tick, total, purchase, pay }
}
