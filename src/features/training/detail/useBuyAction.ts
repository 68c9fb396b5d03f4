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
 * What a tap on the buy button of a ticket's page does. If the ticket has price options, the user chooses one in a sheet. Then
 * the sign-up form opens, or the order that the user hasn't paid yet.
 */
export function useBuyAction(
  { ticketId, pages }: Project,
  { request, button, promoteId, markSoldOut }: TicketState,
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

  /** The sheet stays open until the server has responded. The user can close it before that, and so cancel the sign-up. */
  const chooseOption = useAction(async ({ id }: TrainingSku) => {
    await request.getLatestData()
    if (button.value.action) await signUp(id)
    isOptionSheetOpen.value = false
  })

  async function signUp(optionId?: number) {
    const choice = createChoice(optionId)
    const hasUnpaidOrder = getData().orderExpiresAt > Date.now()
    if (hasUnpaidOrder && !choice.upgrade) {
      await pushFromPage(...getUnpaidOrderRoute(ticketId, optionId))
      return
    }
    const canBuy = await requireOpenSale(optionId)
    if (canBuy) await pushFromPage(pages.signup, { id: ticketId, promoteId, ...toSignUpQuery(choice) })
  }

  function createChoice(optionId?: number): SignUpChoice {
    const { currentOrderId: orderId, currentOrderPrice: paid = 0 } = getData().status
    const isUpgrade = button.value.action === 'upgrade' && orderId
    return {
      optionId,
      addsCompanion: button.value.action === 'addCompanion',
      upgrade: isUpgrade ? { orderId, paid } : undefined,
    }
  }

  /**
   * Asks the server whether the user can buy the ticket now. If not, the user is told why: this opens a dialog and returns false,
   * or throws an error with the server's message. Also returns false if the user has closed the option sheet meanwhile.
   */
  async function requireOpenSale(optionId?: number): Promise<boolean> {
    const { code, msg } = await buyTicketCheck(
      { trainingTicketId: ticketId, recommendId: promoteId, ticketItemIds: optionId },
      { isRes: true }, // Resolves with the server's code even if the user can't buy the ticket.
    )
    const hasClosedSheet = optionId && !isOptionSheetOpen.value
    if (hasClosedSheet) return false
    if (code === TRAINING_ERROR.SIGN_UP_BY_PHONE) {
      void offerSignUpByPhone()
      return false
    }
    if (code === TRAINING_ERROR.SOLD_OUT) markSoldOut(optionId)
    if (code) {
      isOptionSheetOpen.value = false
      throw createRejection({ code, msg })
    }
    return true
  }

  return { runButtonAction, options, isOptionSheetOpen, chooseOption, isCheckingOption: chooseOption.isRunning }
}
