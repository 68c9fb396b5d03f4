import { computed, ref } from 'vue'
import { isRejection, RequestError, requireData } from '@/apis/http'
import { createTrainAccMealOrder, getTrainAccMealConfig, getTrainingTicketDetail } from '@/apis/training'
import { usePageTimeout, useRequest } from '@/composables'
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
import { loadTicketStatus } from '../ticketStatus'
import type { Project } from '../useProject'
import { useLodgingPurchase } from './useLodgingPurchase'

/** The `readonly` in the route of a link that leads to an existing order. */
const SHOWS_ORDER = '1'

/** The form with which the user orders lodging and meals for a camp. If the user has an order already, that opens instead. */
export function useLodgingForm(project: Project) {
  const { query } = usePage()
  const runLater = usePageTimeout()
  const { ticketId, pages } = project
  const orderPage = `${pages.lodgingDetail}?ticketId=${ticketId}`

  const request = useRequest(async () => {
    if (query.readonly === SHOWS_ORDER) project.redirect(orderPage)
    project.assertTicketId()
    const [ticket, config, status] = await Promise.all([
      getTrainingTicketDetail({ trainingTicketId: ticketId }).then(requireData),
      getTrainAccMealConfig({ ticketId }),
      loadTicketStatus(ticketId),
    ])
    project.redirectIfOtherProject(ticket.trainType)
    const hasOrder = status.hasAccMealOrder || status.hasPendingAccMealOrder
    if (hasOrder) project.redirect(orderPage)
    const hasLodging = config?.accommodationAmount !== undefined
    const hasMeals = Boolean(config?.mealConfigList?.length)
    if (!hasLodging && !hasMeals) throw new RequestError('住宿餐费暂未开放')
    return config
  })

  // The user has to take the lodging, and can add meals.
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
      // If the user has opened another page meanwhile, this waits until they are back.
      runLater(0, () => replace(orderPage))
      return 'userInformed'
    }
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
      // The order has been created, and can be paid on its page.
      if (isRejection(error)) runLater(0, () => push(orderPage))
    },
  })
  onReturnOrPaid(purchase, request.reload)

  function pay() {
    if (toCents(total.value) === 0) return purchase.pay({ amount: total.value })
    return purchase.start({ queryType: QUERY_TYPE.LODGING, businessId: ticketId, priceInfo: { price: total.value } })
  }

  return { request, selectedMealIds, selectMeal, total, purchase, pay }
}
