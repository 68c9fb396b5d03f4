import { useHandIn } from '@/habits'
import { makeSureUnpaid, noteClosed } from '@/services/purchase'
import { orNone } from './status'

interface ClosingOptions<T> {
  send(order: T, signal: AbortSignal): Promise<unknown>
  /** The number of the order that still waits to be paid, as the server knows it. */
  open(): Promise<string | undefined>
  done(order: T): unknown
  untilGone?: boolean
}

/** Gives up an order that waits to be paid. */
export const useClosing = <T extends { orderNo?: string }>({ open, send, done, ...closing }: ClosingOptions<T>) =>
  useHandIn({
    ...closing,
    verb: '取消',
    single: true,
    async send(order: T, signal) {
      await makeSureUnpaid(order.orderNo)
      return send(order, signal)
    },
    done(order: T) {
      noteClosed(order.orderNo)
      return done(order)
    },
    arrived: async ({ orderNo }) => (await orNone(open())) !== orderNo,
  })
