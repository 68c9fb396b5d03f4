import { computed, ref } from 'vue'
import { createRejection } from '@/apis/http'
import { TRAIN_TYPE, TRAINING_ERROR, type TrainingSku } from '@/apis/records/training'
import { buyTicketCheck } from '@/apis/training'
import { useAction } from '@/composables'
import { showModal } from '@/platform/feedback'
import { requirePhone } from '@/store/gate'
import { getPriceOptions, getTrainType, getUpgradeOptions, hasPriceOptions } from '../priceOptions'
import { getUnpaidOrderRoute } from '../routes'
import { toSignUpQuery, type SignUpChoice } from '../signUpChoice'
import type { Project } from '../useProject'
import { usePushFromPage } from '../usePushFromPage'
import { formatEventTime } from './eventTime'
import type { TicketState } from './useTicket'

/** Before the user signs up for one of these, they confirm that they have time for the event. */
const TYPES_WITH_TIME_CONFIRMATION: number[] = [TRAIN_TYPE.CAMP, TRAIN_TYPE.AI]

/**
 * What a tap on the buy button of a ticket's page does. If the ticket has price options, the user chooses one in a
 * sheet. Otherwise the user may have to confirm the time of the event. Then the sign-up form opens, or the order that
 * the user hasn't paid yet.
 */
export function useBuyAction(
  { ticketId, pages }: Project,
  { request, button, promoterId, handleSoldOut }: TicketState,
  offerSignUpByPhone: () => unknown,
) {
  const pushFromPage = usePushFromPage()
  const getData = () => request.data.value!

  const isOptionSheetOpen = ref(false)
  const options = computed(() => {
    if (!request.data.value) return []
    const upgradeOptions = getUpgradeOptions(getData().status)
    return upgradeOptions.length ? upgradeOptions : getPriceOptions(getData().ticket)
  })

  const runButtonAction = useAction(async () => {
    const { action } = button.value
    // Users without a phone number are asked for it even while the button has no action, such as before the sale.
    if (!requirePhone() || !action) return
    const { ticket } = await request.getLatestData()
    const hasChanged = button.value.action !== action // For example, the ticket has been bought in the meantime.
    if (hasChanged) return

    const needsOption = action === 'upgrade' || (action === 'buy' && hasPriceOptions(ticket))
    if (needsOption) {
      isOptionSheetOpen.value = true
      return
    }
    const needsConfirmation = TYPES_WITH_TIME_CONFIRMATION.includes(getTrainType(ticket))
    if (needsConfirmation && !(await confirmEventTime())) return
    await signUp()
  })

  function confirmEventTime(): Promise<boolean> {
    const { startTime, endTime } = getData().ticket
    const texts = `请确保活动时间可出席，避免冲突！\n活动时间：${formatEventTime(startTime, endTime)}`
    return showModal({ title: '温馨提示', texts, confirmText: '确认' })
  }

  /**
   * The sheet stays open until the server has responded. If the user closes it before that, the sign-up is canceled.
   */
  const chooseOption = useAction(async ({ id }: TrainingSku) => {
    await request.getLatestData()
    // The user may have bought the ticket on another phone. Then the button only offers to add a companion.
    const { action } = button.value
    const canChooseOption = action === 'buy' || action === 'upgrade'
    if (canChooseOption && isOptionSheetOpen.value) await signUp(id)
    isOptionSheetOpen.value = false
  })

  async function signUp(optionId?: number) {
    const choice = createChoice(optionId)
    const { orderExpiresAt } = getData()
    const hasUnpaidOrder = orderExpiresAt !== undefined && orderExpiresAt > Date.now()
    if (hasUnpaidOrder && !choice.upgrade) {
      await pushFromPage(...getUnpaidOrderRoute(ticketId, optionId))
      return
    }

    const { code, msg } = await buyTicketCheck(
      { trainingTicketId: ticketId, recommendId: promoterId, ticketItemIds: optionId },
      { isRes: true }, // Resolves with the server's code even if the user can't buy the ticket.
    )
    const hasClosedSheet = optionId !== undefined && !isOptionSheetOpen.value
    if (hasClosedSheet) return
    if (code) explainRejection(code, msg, optionId)
    else await pushFromPage(pages.signup, { id: ticketId, promoteId: promoterId, ...toSignUpQuery(choice) })
  }

  function createChoice(optionId?: number): SignUpChoice {
    const { action } = button.value
    const { currentOrderId, currentOrderPrice = 0 } = getData().status
    const isUpgrade = action === 'upgrade' && currentOrderId
    return {
      optionId,
      isAddingCompanion: action === 'addCompanion',
      upgrade: isUpgrade ? { orderId: currentOrderId, paidAmount: currentOrderPrice } : undefined,
    }
  }

  /** Tells the user why they can't buy the ticket: in a dialog, or by throwing an error with the server's message. */
  function explainRejection(code: number, msg: string, optionId?: number) {
    if (code === TRAINING_ERROR.SIGN_UP_BY_PHONE) {
      void offerSignUpByPhone()
      return
    }
    if (code === TRAINING_ERROR.SOLD_OUT) handleSoldOut(optionId)
    isOptionSheetOpen.value = false
    throw createRejection({ code, msg })
  }

  return { runButtonAction, options, isOptionSheetOpen, chooseOption, isCheckingOption: chooseOption.isRunning }
}
