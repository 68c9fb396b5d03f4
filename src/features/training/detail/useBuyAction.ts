import { computed, ref } from 'vue'
import { createRejection } from '@/apis/http'
import { TRAIN_TYPE, type TicketPriceOption } from '@/apis/records/training'
import { TRAINING_ERROR } from '@/apis/records/trainingOrders'
import { checkTicketPurchase } from '@/apis/training'
import { useAction, useHasUserLeft } from '@/composables'
import { showModal } from '@/platform/feedback'
import { requirePhone } from '@/store/gate'
import { getPriceOptions, getTrainType, getUpgradeOptions, isSoldInPriceOptions } from '../priceOptions'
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
  const hasUserLeft = useHasUserLeft()
  const pushFromPage = usePushFromPage()
  const getLoadedData = () => request.data.value!

  const isOptionSheetOpen = ref(false)
  const priceOptions = computed(() => {
    if (!request.data.value) return []
    const upgradeOptions = getUpgradeOptions(getLoadedData().status)
    return upgradeOptions.length ? upgradeOptions : getPriceOptions(getLoadedData().ticket)
  })

  const onBuyButtonTap = useAction(async () => {
    const { action } = button.value
    // Users without a phone number are asked for it even while the button has no action, such as before the sale.
    if (!requirePhone() || !action) return
    const { ticket } = await request.getLatestData()
    const hasChanged = button.value.action !== action // For example, the ticket has been bought in the meantime.
    if (hasChanged || hasUserLeft()) return

    const needsOption = action === 'upgrade' || (action === 'buy' && isSoldInPriceOptions(ticket))
    if (needsOption) {
      isOptionSheetOpen.value = true
      return
    }
    const needsConfirmation = TYPES_WITH_TIME_CONFIRMATION.includes(getTrainType(ticket))
    if (needsConfirmation && !(await confirmEventTime())) return
    await signUp()
  })

  function confirmEventTime(): Promise<boolean> {
    const { startTime, endTime } = getLoadedData().ticket
    const texts = `请确保活动时间可出席，避免冲突！\n活动时间：${formatEventTime(startTime, endTime)}`
    return showModal({ title: '温馨提示', texts, confirmText: '确认' })
  }

  /**
   * Signs the user up with the chosen option. The sheet stays open until the server has responded. If the user closes
   * it before that, the sign-up is canceled.
   */
  const chooseOption = useAction(async ({ id }: TicketPriceOption) => {
    await request.getLatestData()
    // The user may have bought the ticket on another phone. Then the button only offers to add a companion.
    const { action } = button.value
    const canChooseOption = action === 'buy' || action === 'upgrade'
    if (canChooseOption && isOptionSheetOpen.value) await signUp(id)
    isOptionSheetOpen.value = false
  })

  async function signUp(optionId?: number) {
    const wasStartedInSheet = optionId !== undefined
    const choice = createChoice(optionId)
    const { orderExpiresAt } = getLoadedData()
    const hasUnpaidOrder = orderExpiresAt !== undefined && orderExpiresAt > Date.now()
    // An upgrade goes on to the sign-up form: its order replaces the unpaid one.
    if (hasUnpaidOrder && !choice.upgrade) {
      await pushFromPage(...getUnpaidOrderRoute(ticketId, optionId))
      return
    }

    const { code, msg } = await checkTicketPurchase({
      trainingTicketId: ticketId,
      recommendId: promoterId,
      ticketItemIds: optionId,
    })
    if (wasStartedInSheet && !isOptionSheetOpen.value) return // The user has closed the sheet meanwhile.
    if (code) return handleRejection(code, msg, optionId)
    await pushFromPage(pages.signup, { id: ticketId, promoteId: promoterId, ...toSignUpQuery(choice) })
  }

  function createChoice(optionId?: number): SignUpChoice {
    const { action } = button.value
    const { currentOrderId, currentOrderPrice = 0 } = getLoadedData().status
    const choice: SignUpChoice = { optionId, isAddingCompanion: action === 'addCompanion' }
    if (action === 'upgrade' && currentOrderId) {
      choice.upgrade = { orderId: currentOrderId, paidAmount: currentOrderPrice }
    }
    return choice
  }

  /**
   * Offers to sign up by phone if the server asks for that, unless the user has left the page. After other rejections,
   * throws an error with the server's message, which `useAction` shows.
   */
  function handleRejection(code: number, msg: string, optionId?: number) {
    if (code === TRAINING_ERROR.SIGN_UP_BY_PHONE) {
      if (!hasUserLeft()) void offerSignUpByPhone()
      return
    }
    if (code === TRAINING_ERROR.SOLD_OUT) handleSoldOut(optionId)
    isOptionSheetOpen.value = false // Because of the error, `chooseOption` doesn't get to close it.
    throw createRejection({ code, msg })
  }

  return { onBuyButtonTap, priceOptions, isOptionSheetOpen, chooseOption, isCheckingOption: chooseOption.isLocked }
}
