import { storage } from '@/platform/storage'

/** Which price option, or which exams, an order was placed for. The server's order doesn't say, so the phone remembers the last ones. */
export interface Seat {
  orderNo: string
  /** The price option's; exams have none. */
  id?: number
  name: string
}

const RECORD = 'trainingSeats'
const KEPT = 20

const seats = () => storage.get<Seat[]>(RECORD) ?? []

export const seatOf = (orderNo: string | undefined) => seats().find((seat) => String(seat.orderNo) === String(orderNo))
export const noteSeat = (seat: Seat) => storage.set(RECORD, [...seats(), seat].slice(-KEPT))
