import { computed, ref } from 'vue'
import { createRejection, requireData } from '@/apis/http'
import { TRAINING_ERROR, type TrainingSku, type TrainingTicketUserStatus } from '@/apis/records/training'
import { buyTicketCheck, getTrainingTicketUserStatus } from '@/apis/study'
import { useAction } from '@/composables'
import { push, topPage, usePage, type Params } from '@/navigation'
import { showModal, toast } from '@/platform/feedback'
import { getContentRoute } from '@/services/content'
import { CONFIRMING_DO_NOT_PAY_AGAIN } from '@/services/purchase'
import { requirePhone } from '@/store/gate'
import { unpaidOrderRoute } from '../routes'
import { isTicketAwaitingConfirmation } from '../products'
import { toSignUpQuery, type SignUpChoice } from '../signUpChoice'
import type { Project } from '../useProject'
import { formatEventTime } from './eventTime'
import { getOptions, getUpgradeOptions, hasOptions, isBought, needsTimeConfirmation, sellsLodgingInShop } from './sale'
import type { TicketState } from './useTicket'

/** The shop's product for the lodging of the first camps. */
const LODGING_GOODS_ID = 105

/** What the buttons of a ticket's page do: they lead to the sign-up form, to the unpaid order, or to the lodging. */
export function useTicketActions(
  { ticketId, pages }: Project,
  { request, button, promoteId, markSoldOut }: TicketState,
  offerSignUpByPhone: () => unknown,
) {
  const page = usePage()
  const getData = () => request.data.value!

  /** Does nothing if the user has left the page while the server was asked. */
  async function openPage(path: string, query: Params) {
    if (topPage.value === page) await push(path, query)
  }

  // Buying

  const isOptionSheetOpen = ref(false)
  const options = computed(() => {
    if (!request.data.value) return []
    const upgrades = getUpgradeOptions(getData().status)
    return upgrades.length ? upgrades : getOptions(getData().ticket)
  })

  const runButtonAction = useAction(async () => {
    const { action } = button.value
    if (!requirePhone() || !action) return
    const { ticket } = await request.getLatestData()
    const hasChanged = button.value.action !== action // For example, the ticket has been bought in the meantime.
    if (hasChanged) return

    const needsOption = action === 'upgrade' || (action === 'buy' && hasOptions(ticket))
    if (needsOption) {
      isOptionSheetOpen.value = true
      return
    }
    const isConfirmed = !needsTimeConfirmation(ticket) || (await confirmEventTime())
    if (isConfirmed) await signUp()
  })

  function confirmEventTime(): Promise<boolean> {
    const { startTime, endTime } = getData().ticket
    const texts = `请确保活动时间可出席，避免冲突！\n活动时间：${formatEventTime(startTime, endTime)}`
    return showModal({ title: '温馨提示', texts, confirmText: '确认' })
  }

  /** The sheet stays open until the server has answered. */
  const chooseOption = useAction(async ({ id }: TrainingSku) => {
    await request.getLatestData()
    if (button.value.action) await signUp(id)
    isOptionSheetOpen.value = false
  })

  async function signUp(optionId?: number) {
    const { status, orderExpiresAt } = getData()
    const choice: SignUpChoice = {
      optionId,
      addsCompanion: button.value.action === 'addCompanion',
      upgrade: button.value.action === 'upgrade' ? getUpgrade(status) : undefined,
    }
    const hasUnpaidOrder = orderExpiresAt > Date.now()
    if (hasUnpaidOrder && !choice.upgrade) return openPage(...unpaidOrderRoute(ticketId, optionId))

    const { code, msg } = await buyTicketCheck(
      { trainingTicketId: ticketId, recommendId: promoteId, ticketItemIds: optionId },
      { isRes: true },
    )
    const hasClosedSheet = optionId && !isOptionSheetOpen.value
    if (hasClosedSheet) return
    if (code === TRAINING_ERROR.SIGN_UP_BY_PHONE) {
      void offerSignUpByPhone()
      return
    }
    if (code === TRAINING_ERROR.SOLD_OUT) markSoldOut(optionId)
    if (code) {
      isOptionSheetOpen.value = false
      throw createRejection({ code, msg })
    }
    return openPage(pages.signup, { id: ticketId, promoteId, ...toSignUpQuery(choice) })
  }

  // Lodging

  const openLodging = useAction(async () => {
    const status = requireData(await getTrainingTicketUserStatus({ trainingTicketId: ticketId }))
    if (!isBought(status) && !status.hasPaidTicket) {
      const isConfirming = isTicketAwaitingConfirmation(ticketId)
      return toast(isConfirming ? CONFIRMING_DO_NOT_PAY_AGAIN : '请先支付实训营门票')
    }
    if (status.hasAccMealConfig) {
      return openPage(status.hasAccMealOrder ? pages.lodgingDetail : pages.lodging, { ticketId })
    }
    if (!sellsLodgingInShop(getData().ticket, ticketId)) return toast('住宿餐费暂未开放')
    const { path, query } = getContentRoute('goods', LODGING_GOODS_ID)
    return openPage(path, query)
  })

  return {
    runButtonAction,
    options,
    isOptionSheetOpen,
    chooseOption,
    isCheckingOption: chooseOption.isRunning,
    openLodging,
  }
}

const getUpgrade = ({ currentOrderId: orderId, currentOrderPrice: paid = 0 }: TrainingTicketUserStatus) =>
  orderId ? { orderId, paid } : undefined
