import { RequestError, RESPONSE_CODE } from '@/apis/http'
import { useHandIn, useLater } from '@/habits'
import { replace } from '@/navigation'
import { toast } from '@/platform/feedback'
import { writeOrder } from '@/services/purchase'
import { noteTicket, TICKET_RESULT } from './orderRecords'
import { isSignedUp, useOwnPlace, type NamedRun } from './signedUp'

interface Place {
  orderNo?: string
  orderId?: number
  ticketType?: number
}

interface ExchangeOptions<T> extends NamedRun {
  /** Trades the voucher in for a place in the name of `whom`. Answers the place, or what a refusal leads to. */
  send(whom: T, signal: AbortSignal): Promise<Place | (() => unknown)>
  refused?(): unknown
}

/** A voucher becomes a place in a class. It is used up by that, so a second try would only be told that there is none. */
export function useExchange<T = void>({ send, refused, ...run }: ExchangeOptions<T>) {
  const later = useLater()
  const showPlace = useOwnPlace(run)

  return useHandIn<T, Place>({
    verb: '报名',
    single: true,
    untilGone: true,
    async send(whom, signal) {
      const answer = await send(whom, signal)
      if (typeof answer !== 'function') return answer
      // This refusal comes as an answer.
      throw new RequestError('', { code: RESPONSE_CODE.SUCCESS, data: answer, told: true })
    },
    async refused({ data }) {
      if (await isSignedUp(run).catch(() => false)) return showPlace()
      return typeof data === 'function' ? data() : refused?.()
    },
    arrived: () => isSignedUp(run),
    done(_, place) {
      if (!place) return showPlace()
      toast('报名成功')
      writeOrder({ orderNo: place.orderNo || undefined, orderId: place.orderId })
      noteTicket(place.ticketType, run.activityId)
      later(1500, () => replace(TICKET_RESULT))
    },
  })
}
