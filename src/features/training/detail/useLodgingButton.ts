import { requireData } from '@/apis/http'
import { getTrainingTicketUserStatus } from '@/apis/training'
import { useAction } from '@/composables'
import { toast } from '@/platform/feedback'
import { getContentRoute } from '@/services/content'
import { CONFIRMING_DO_NOT_PAY_AGAIN } from '@/services/purchase'
import { isLodgingSoldInShop } from '../lodging/lodgingSale'
import { isTicketAwaitingConfirmation } from '../products'
import type { Project } from '../useProject'
import { usePushFromPage } from '../usePushFromPage'
import { isBought } from './buyButton'
import type { TicketState } from './useTicket'

/** The shop's product for the lodging of the first camps. */
const LODGING_GOODS_ID = 105

/** The button on a ticket's page that leads to the lodging. Only users with a ticket can order that. */
export function useLodgingButton({ ticketId, pages }: Project, { request }: TicketState) {
  const pushFromPage = usePushFromPage()

  const openLodging = useAction(async () => {
    const status = requireData(await getTrainingTicketUserStatus({ trainingTicketId: ticketId }))
    const hasTicket = isBought(status) || status.hasPaidTicket
    if (!hasTicket) {
      const isConfirming = isTicketAwaitingConfirmation(ticketId)
      toast(isConfirming ? CONFIRMING_DO_NOT_PAY_AGAIN : '请先支付实训营门票')
    } else if (status.hasAccMealConfig) {
      await pushFromPage(status.hasAccMealOrder ? pages.lodgingDetail : pages.lodging, { ticketId })
    } else if (isLodgingSoldInShop(request.data.value!.ticket, ticketId)) {
      const { path, query } = getContentRoute('goods', LODGING_GOODS_ID)
      await pushFromPage(path, query)
    } else {
      toast('住宿餐费暂未开放')
    }
  })

  return { openLodging }
}
