import { RequestError } from '@/apis/http'
import { useHandIn, useLater } from '@/habits'
import { replace } from '@/navigation'
import { toast } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { noteTicket, TICKET_RESULT } from './orderRecords'
import { isSignedUp, OWN_TICKETS, type NamedRun } from './signedUp'

interface Place {
  orderNo?: string
  orderId?: number
  ticketType?: number
}

interface ExchangeOptions extends NamedRun {
  /** Trades the voucher in. Answers the place, or what a refusal leads to. */
  send(signal: AbortSignal): Promise<Place | (() => unknown)>
  refused?(): unknown
}

/** A voucher becomes a place in a class. It is used up by that, so a second try would only be told that there is none. */
export function useExchange({ send, refused, ...run }: ExchangeOptions) {
  const later = useLater()

  async function trade(_: void, signal: AbortSignal): Promise<Place | undefined> {
    const answer = await send(signal)
    if (typeof answer !== 'function') return answer
    if (await isSignedUp(run).catch(() => false)) return undefined
    answer()
    throw new RequestError('', { told: true })
  }

  return useHandIn({
    about: () => `exchange:${run.activityId}`,
    verb: '报名',
    untilGone: true,
    send: trade,
    refused,
    had: () => isSignedUp(run).catch(() => false),
    arrived: () => isSignedUp(run),
    done(_: void, place) {
      toast('报名成功')
      if (!place) return later(1500, () => replace(OWN_TICKETS))
      storage.remove('payOrderNo')
      if (place.orderNo) storage.set('payOrderNo', place.orderNo)
      storage.set('payOrderId', place.orderId)
      noteTicket(place.ticketType, run.activityId)
      later(1500, () => replace(TICKET_RESULT))
    },
  })
}
