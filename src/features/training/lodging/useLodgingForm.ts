import { computed, ref } from 'vue'
import { isRejection, RequestError, requireData } from '@/apis/http'
import { createTrainAccMealOrder, getTrainAccMealConfig, getTrainingTicketDetail } from '@/apis/training'
import { useHasUserLeft, useRequest, useRunWhenOnTop } from '@/composables'
import { replace, usePage } from '@/navigation'
import {
  isPriceAccepted,
  onReturnOrPaid,
  QUERY_TYPE,
  showPriceChange,
  type CreatedOrder,
  type PaymentChoice,
} from '@/services/purchase'
import { formatCents, toCents, toCentsOrZero } from '@/utils/prices'
import { hasLodgingOrder, loadTicketStatus } from '../ticketStatus'
import type { Project } from '../useProject'
import { useLodgingPurchase } from './useLodgingPurchase'

/** Links to an existing order have `readonly=1` in their query. */
const READONLY = '1'

/**
 * The form with which the user orders lodging and meals for a camp. If the user has an order already, that opens
 * instead.
 */
export function useLodgingForm(project: Project) {
  const { query } = usePage()
  const hasUserLeft = useHasUserLeft()
  const runWhenOnTop = useRunWhenOnTop()
  const { ticketId, pages } = project
  /** The page of the user's order. */
  const orderPage = `${pages.lodgingDetail}?ticketId=${ticketId}`

  const request = useRequest(async () => {
    project.assertTicketId()
    if (query.readonly === READONLY) return project.redirect(orderPage) // Always throws, like the redirects below.
    const [ticket, config, status] = await Promise.all([
      getTrainingTicketDetail({ trainingTicketId: ticketId }).then(requireData),
      getTrainAccMealConfig({ ticketId }),
      loadTicketStatus(ticketId),
    ])
    project.redirectIfOtherProject(ticket.trainType)
    if (hasLodgingOrder(status)) return project.redirect(orderPage)
    const hasLodging = !Number.isNaN(toCents(config?.accommodationAmount))
    const hasMeals = Boolean(config?.mealConfigList?.length)
    if (!hasLodging && !hasMeals) throw new RequestError('住宿餐费暂未开放')
    return config
  })

  // If lodging is offered, it is always part of the order. Meals are optional.
  const selectedMealIds = ref<number[]>([])
  function setMealSelected(id: number, isSelected: boolean) {
    const otherIds = selectedMealIds.value.filter((selectedId) => selectedId !== id)
    selectedMealIds.value = isSelected ? [...otherIds, id] : otherIds
  }
  /** In the order in which the user has selected them. Meals that aren't offered any more are left out. */
  const selectedMeals = computed(() => {
    const meals = request.data.value?.mealConfigList ?? []
    const foundMeals = selectedMealIds.value.map((id) => meals.find((meal) => meal.id === id))
    return foundMeals.filter((meal) => meal !== undefined)
  })

  const totalCents = computed(() => {
    const roomCents = toCentsOrZero(request.data.value?.accommodationAmount)
    const mealCents = selectedMeals.value.reduce((sum, { mealAmount }) => sum + toCentsOrZero(mealAmount), 0)
    return roomCents + mealCents
  })
  /** In yuan. */
  const total = computed(() => formatCents(totalCents.value))

  async function createOrder(choice: PaymentChoice): Promise<CreatedOrder> {
    const mealIds = selectedMeals.value.map(({ id }) => id).join(',')
    const order = await createTrainAccMealOrder({ ticketId, mealIds })
    if (!order?.orderCode) throw new RequestError('下单失败')
    if (!isPriceAccepted(choice.amount, order.price)) {
      if (!hasUserLeft()) await showPriceChange(order.price)
      // If the user has opened another page meanwhile, this waits until they are back.
      runWhenOnTop(() => replace(orderPage))
      return 'userInformed'
    }
    // A free order leads to its own page immediately. Without a `target`, the result page opens after the payment.
    const isFree = toCents(order.price) === 0
    return {
      orderNo: order.orderCode,
      orderId: order.orderId,
      amount: order.price,
      target: isFree ? orderPage : undefined,
    }
  }

  const purchase = useLodgingPurchase(project, {
    getOrderToPay: createOrder,
    onPaymentNotStarted(_, error) {
      // The server has refused the payment, but the order exists, and the user can pay for it or cancel it on its page.
      if (isRejection(error)) runWhenOnTop(() => replace(orderPage))
    },
  })
  onReturnOrPaid(purchase, request.reload)

  /** Opens the pay sheet, or immediately places an order that costs nothing. */
  function pay() {
    if (totalCents.value === 0) return purchase.pay({ amount: total.value })
    return purchase.start({ queryType: QUERY_TYPE.LODGING, businessId: ticketId, priceInfo: { price: total.value } })
  }

  return { request, selectedMealIds, setMealSelected, total, purchase, pay }
}
