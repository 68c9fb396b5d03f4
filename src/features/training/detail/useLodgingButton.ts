import { requireData } from '@/apis/http'
import { LODGING_GOODS_ID } from '@/apis/records/shop'
import { getTrainingTicketUserStatus } from '@/apis/training'
import { useAction } from '@/composables'
import { toast } from '@/platform/feedback'
import { getContentRoute } from '@/services/content'
import { CONFIRMING_DO_NOT_PAY_AGAIN } from '@/services/purchase'
import { isLodgingSoldInShop } from '../lodging/lodgingSale'
import { isTicketAwaitingConfirmation } from '../products'
import { hasTicket } from '../ticketStatus'
import type { Project } from '../useProject'
import { usePushFromPage } from '../usePushFromPage'
import type { TicketState } from './useTicket'

/** The button on a ticket's page that leads to the lodging. Only users with a ticket can order lodging. */
export function useLodgingButton({ ticketId, pages }: Project, { request }: TicketState) {
  const pushFromPage = usePushFromPage()

  const openLodging = useAction(async () => {
    const status = requireData(await getTrainingTicketUserStatus({ trainingTicketId: ticketId }))
    if (!hasTicket(status)) {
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
