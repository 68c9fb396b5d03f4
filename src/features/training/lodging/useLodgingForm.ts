import { computed, ref } from 'vue'
import { isRejection, RequestError, requireData } from '@/apis/http'
import { createTrainAccMealOrder, getTrainAccMealConfig, getTrainingTicketDetail } from '@/apis/training'
import { useRunWhenOnTop, useRequest } from '@/composables'
import { push, replace, usePage } from '@/navigation'
import {
  isPriceAccepted,
  onReturnOrPaid,
  QUERY_TYPE,
  showPriceChange,
  type Order,
  type PaymentChoice,
} from '@/services/purchase'
import { formatCents, toCents, toCentsOrZero } from '@/utils/prices'
import { hasLodgingOrder, loadTicketStatus } from '../ticketStatus'
import type { Project } from '../useProject'
import { useLodgingPurchase } from './useLodgingPurchase'

/** The `readonly` in a link to an existing order. */
const READONLY = '1'

/**
 * The form with which the user orders lodging and meals for a camp. If the user has an order already, that opens
 * instead.
 */
export function useLodgingForm(project: Project) {
  const { query } = usePage()
  const runWhenOnTop = useRunWhenOnTop()
  /** Runs the action now, or once the user is back if they have opened another page. */
  const runWhenVisible = (action: () => unknown) => runWhenOnTop(action)
  const { ticketId, pages } = project
  const orderPage = `${pages.lodgingDetail}?ticketId=${ticketId}`

  const request = useRequest(async () => {
    project.assertTicketId()
    if (query.readonly === READONLY) return project.redirect(orderPage)
    const [ticket, config, status] = await Promise.all([
      getTrainingTicketDetail({ trainingTicketId: ticketId }).then(requireData),
      getTrainAccMealConfig({ ticketId }),
      loadTicketStatus(ticketId),
    ])
    project.redirectIfOtherProject(ticket.trainType) // Throws if it redirects.
    if (hasLodgingOrder(status)) return project.redirect(orderPage)
    const hasLodging = !Number.isNaN(toCents(config?.accommodationAmount))
    const hasMeals = Boolean(config?.mealConfigList?.length)
    if (!hasLodging && !hasMeals) throw new RequestError('住宿餐费暂未开放')
    return config
  })

  // The lodging is always part of the order. Meals are optional.
  const selectedMealIds = ref<number[]>([])
  function selectMeal(id: number, isSelected: boolean) {
    const otherIds = selectedMealIds.value.filter((selectedId) => selectedId !== id)
    selectedMealIds.value = isSelected ? [...otherIds, id] : otherIds
  }
  /** In the order in which the user has selected them. Meals that aren't offered any more are left out. */
  const selectedMeals = computed(() => {
    const meals = request.data.value?.mealConfigList ?? []
    const foundMeals = selectedMealIds.value.map((id) => meals.find((meal) => meal.id === id))
    return foundMeals.filter((meal) => meal !== undefined)
  })

  /** In yuan. */
  const total = computed(() => {
    const roomCents = toCentsOrZero(request.data.value?.accommodationAmount)
    const mealCents = selectedMeals.value.reduce((sum, { mealAmount }) => sum + toCentsOrZero(mealAmount), 0)
    return formatCents(roomCents + mealCents)
  })

  async function createOrder(choice: PaymentChoice): Promise<Order | 'userInformed'> {
    const mealIds = selectedMeals.value.map(({ id }) => id).join(',')
    const order = await createTrainAccMealOrder({ ticketId, mealIds })
    if (!order?.orderCode) throw new RequestError('下单失败')
    if (!isPriceAccepted(choice.amount, order.price)) {
      await showPriceChange(order.price)
      runWhenVisible(() => replace(orderPage))
      return 'userInformed'
    }
    // After a payment, the result page opens. A free order leads to its own page at once.
    const isFree = toCents(order.price) === 0
    return {
      orderNo: order.orderCode,
      orderId: order.orderId,
      amount: order.price,
      target: isFree ? orderPage : undefined,
    }
  }

  const purchase = useLodgingPurchase(project, {
    createOrder,
    onPaymentNotStarted(_, error) {
      // The server has refused the payment, but the order exists and can be paid on its page.
      if (isRejection(error)) runWhenVisible(() => push(orderPage))
    },
  })
  onReturnOrPaid(purchase, request.reload)

  /** An order that costs nothing is placed at once. Otherwise the pay sheet opens. */
  function pay() {
    if (toCents(total.value) === 0) return purchase.pay({ amount: total.value })
    return purchase.start({ queryType: QUERY_TYPE.LODGING, businessId: ticketId, priceInfo: { price: total.value } })
  }

  return { request, selectedMealIds, selectMeal, total, purchase, pay }
}
