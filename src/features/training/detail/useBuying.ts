import { computed, ref } from 'vue'
import { RequestError, required } from '@/apis/http'
import { TRAINING_REFUSAL, type TrainingSku, type TrainingTicketUserStatus } from '@/apis/records/training'
import { buyTicketCheck, getTrainingTicketUserStatus } from '@/apis/study'
import { useAction } from '@/habits'
import { push, topPage, usePage, type Params } from '@/navigation'
import { showModal, toast } from '@/platform/feedback'
import { contentLink } from '@/services/content'
import { CONFIRMING } from '@/services/purchase'
import { passPhone } from '@/store/gate'
import { unpaidOrderOf } from '../places'
import { isTicketConfirming } from '../products'
import type { Project } from '../useProject'
import { wantedQuery, type Wanted } from '../wanted'
import { eventTime } from './eventTime'
import { asksTime, hasOptions, isBought, lodgesInShop, optionsOf, upgradesOf } from './sale'
import type { ShownTicket } from './useTicket'

const LODGING_GOODS = 105

/** The ways on from a ticket: to its sign-up, to its open order, to its lodging. */
export function useBuying({ ticketId, pages }: Project, shown: ShownTicket, offerSignUpByPhone: () => unknown) {
  const page = usePage()
  const { record, button, promoteId } = shown
  const loaded = () => record.data.value!
  /** Whoever has left while the server was asked stays where they are. */
  const open = (path: string, query: Params) => topPage.value === page && push(path, query)

  const choosing = ref(false)
  const options = computed(() => {
    if (!record.data.value) return []
    const upgrades = upgradesOf(loaded().status)
    return upgrades.length ? upgrades : optionsOf(loaded().ticket)
  })

  function upgradeOf({ currentOrderId: orderId, currentOrderPrice: paid = 0 }: TrainingTicketUserStatus) {
    return button.value.does === 'upgrade' && orderId ? { orderId, paid } : undefined
  }

  async function signUp(optionId?: number) {
    const { status, payUntil } = loaded()
    const wanted: Wanted = { optionId, companion: button.value.does === 'addCompanion', upgrade: upgradeOf(status) }
    if (!wanted.upgrade && payUntil > Date.now()) return open(...unpaidOrderOf(ticketId, optionId))

    const asked = { trainingTicketId: ticketId, recommendId: promoteId, ticketItemIds: optionId }
    const { code, msg } = await buyTicketCheck(asked, { isRes: true })
    if (optionId && !choosing.value) return // the sheet was closed meanwhile
    if (code === TRAINING_REFUSAL.ASK_SERVICE) return void offerSignUpByPhone()
    if (code === TRAINING_REFUSAL.SOLD_OUT) shown.markSoldOut(optionId)
    if (code) {
      choosing.value = false
      throw new RequestError(msg, { code })
    }
    return open(pages.signup, { id: ticketId, promoteId, ...wantedQuery(wanted) })
  }

  function confirmTime() {
    const { startTime, endTime } = loaded().ticket
    const texts = `请确保活动时间可出席，避免冲突！\n活动时间：${eventTime(startTime, endTime)}`
    return showModal({ title: '温馨提示', texts, confirmText: '确认' })
  }

  const tap = useAction(async () => {
    const { does } = button.value
    if (!passPhone() || !does) return
    const { ticket } = await record.current()
    if (button.value.does !== does) return // the ticket was bought in the meantime
    if (does === 'upgrade' || (does === 'buy' && hasOptions(ticket))) choosing.value = true
    else if (!asksTime(ticket) || (await confirmTime())) await signUp()
  })

  /** The sheet stands, with the choice on it, until the answer has come. */
  const choose = useAction(async ({ id }: TrainingSku) => {
    await record.current()
    if (button.value.does) await signUp(id)
    choosing.value = false
  })

  const openLodging = useAction(async () => {
    const status = required(await getTrainingTicketUserStatus({ trainingTicketId: ticketId }))
    if (!isBought(status) && !status.hasPaidTicket)
      return toast(isTicketConfirming(ticketId) ? CONFIRMING : '请先支付实训营门票')
    if (status.hasAccMealConfig) return open(status.hasAccMealOrder ? pages.lodgingDetail : pages.lodging, { ticketId })
    if (!lodgesInShop(loaded().ticket, ticketId)) return toast('住宿餐费暂未开放')
    const { path, query } = contentLink('goods', LODGING_GOODS)
    return open(path, query)
  })

  return { choosing, checking: choose.running, options, tap, choose, openLodging }
}
