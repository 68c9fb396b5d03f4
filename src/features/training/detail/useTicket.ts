import { computed, watch } from 'vue'
import { required } from '@/apis/http'
import { BUY_MESSAGE } from '@/apis/records/training'
import { getTrainingTicketDetail, getTrainingTicketUserStatus } from '@/apis/study'
import { inSeconds, useCountdown, useRecord } from '@/habits'
import { onShow, setTitle, usePage } from '@/navigation'
import { setPromoteId } from '@/services/promotion'
import { IN_DOUBT, NOT_TWICE, noteOwned, onPaid } from '@/services/purchase'
import { captureTrainingEntryScene } from '@/services/trainingEntry'
import { needLogin } from '@/store/gate'
import { isTicketConfirming, ticketProduct } from '../products'
import type { Project } from '../useProject'
import { buttonOf, isBought, placesOf, saleStartOf, titleOf, type BuyButton } from './sale'

/** A training's ticket and the member's status on it, fresh at every show. */
export function useTicket(project: Project) {
  const page = usePage()
  const { query } = page
  const promoteId = Number(query.promoteId) || 0
  captureTrainingEntryScene(query.entryScene)
  setPromoteId(query.promoteId, true)

  async function load() {
    needLogin()
    project.needTicketId()
    const trainingTicketId = project.ticketId
    const [status, ticket] = await Promise.all([
      getTrainingTicketUserStatus({ trainingTicketId }).then(required),
      getTrainingTicketDetail({ trainingTicketId, recommendId: promoteId }).then(required),
    ])
    project.checkProject(ticket.trainType, promoteId)
    if (isBought(status)) noteOwned(ticketProduct(trainingTicketId, false))
    return {
      ticket,
      status,
      places: placesOf(ticket),
      saleStart: saleStartOf(ticket, status),
      /** Until then an unpaid order is open. */
      payUntil: inSeconds(status.surplusTime ?? 0),
    }
  }
  const record = useRecord(load, { now: false })
  onShow(record.reload)
  onPaid(record.reload)

  watch(record.data, (found) => {
    const title = found && titleOf(found.ticket)
    if (title) setTitle(title, page)
  })
  const sale = useCountdown(() => record.data.value?.saleStart, record.reload)

  /** Of several options only the one that was asked for may be gone: the server knows what is left. */
  function markSoldOut(optionId?: number) {
    if (optionId) return void record.reload()
    const shown = record.data.value!
    record.data.value = { ...shown, places: 0, status: { ...shown.status, buyMessage: BUY_MESSAGE.SOLD_OUT } }
  }

  const button = computed((): BuyButton => {
    const offered = buttonOf(record.data.value?.status ?? {}, sale.left.value)
    return offered.does && isTicketConfirming(project.ticketId)
      ? { text: IN_DOUBT, note: NOT_TWICE, grey: true }
      : offered
  })
  return { record, promoteId, button, markSoldOut }
}

export type ShownTicket = ReturnType<typeof useTicket>
