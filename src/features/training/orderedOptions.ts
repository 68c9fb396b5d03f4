import { storage } from '@/platform/storage'

/**
 * The price option or the exams that an order was placed for. The server's order doesn't contain them, so the phone
 * remembers those of the latest orders.
 */
export interface OrderedOption {
  orderNo: string
  /** The id of the price option. Exams have none. */
  id?: number
  name: string
}

const STORAGE_KEY = 'trainingSeats'
const MAX_STORED = 20

const readAll = () => storage.get<OrderedOption[]>(STORAGE_KEY) ?? []

export const findOrderedOption = (orderNo: string | undefined) =>
  readAll().find((option) => String(option.orderNo) === String(orderNo))

export const storeOrderedOption = (option: OrderedOption) =>
  storage.set(STORAGE_KEY, [...readAll(), option].slice(-MAX_STORED))
