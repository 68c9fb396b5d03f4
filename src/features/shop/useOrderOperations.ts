import { useAction } from '@/composables'
import type { OrderOperation } from './orderStates'
import { useOrderChanges, type OrderChangeListeners, type ShownOrder } from './useOrderChanges'
import { useOrderPayment, type PayableOrder } from './useOrderPayment'

/**
 * What the buttons of an order do, in the list of orders and on the order's own page. Pass `purchase` to a `PaySheet`,
 * and call `runOperation` for a tap on a button.
 */
export function useOrderOperations(listeners: OrderChangeListeners) {
  const { purchase, payOrder } = useOrderPayment(listeners.onOutdated)
  const changeOrder = useOrderChanges(listeners)

  const runOperation = useAction(
    (operation: OrderOperation, order: ShownOrder & PayableOrder) => {
      if (operation === 'pay') return payOrder(order)
      return changeOrder(operation, order)
    },
    // Only one order can be paid for at a time, but several can be changed.
    { getLockKey: (operation, { orderId }) => (operation === 'pay' ? 'pay' : orderId) },
  )
  return { purchase, runOperation }
}
