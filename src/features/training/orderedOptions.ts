import { storage } from '@/platform/storage'

/**
 * The price option or the exams of an order. The server's record of the order doesn't contain them, so the app stores
 * them on the phone. Only the latest orders are kept.
 */
export interface OrderedOption {
  orderNo: string
  /** The id of the price option. Exams have none. */
  id?: number
  name: string
}

const STORAGE_KEY = 'trainingSeats'
const MAX_STORED = 20

const readOptions = () => storage.get<OrderedOption[]>(STORAGE_KEY) ?? []

export const findOrderedOption = (orderNo: string | undefined) =>
  readOptions().find((option) => String(option.orderNo) === String(orderNo))

export const storeOrderedOption = (option: OrderedOption) =>
  storage.set(STORAGE_KEY, [...readOptions(), option].slice(-MAX_STORED))
