import { isRejection, type Fields } from '@/apis/http'
import {
  IDENTITY_ERROR,
  PARTICIPANT_MODE,
  COMPANION_OPTION,
  TRAINING_ERROR,
  type TrainingOrderResult,
} from '@/apis/records/trainingOrders'
import { trainingGenerateOrder } from '@/apis/training'
import { useCancelableTask, useLoadingOverlay } from '@/composables'
import { toast } from '@/platform/feedback'
import { getTrainingEntrySceneForOrder } from '@/services/trainingEntry'
import type { SignUp } from './useSignUp'

const IDENTITY_MISMATCH = '*身份证号与姓名不匹配，请重新填写'
const IDENTITY_MESSAGES: Record<number, string | undefined> = {
  [IDENTITY_ERROR.BUYER_MISMATCH]: IDENTITY_MISMATCH,
  [IDENTITY_ERROR.BUYER_USED]: '购票人身份证号已被使用',
  [IDENTITY_ERROR.COMPANION_MISMATCH]: IDENTITY_MISMATCH,
  [IDENTITY_ERROR.COMPANION_USED]: '同行人身份证号已被使用',
}

/** Sends the sign-up form as an order. */
export function useSignUpOrder(ticketId: number, signUp: SignUp) {
  const { ticketInfo, choice, participants, examForm, price } = signUp
  const showOverlay = useLoadingOverlay()
  const runUpload = useCancelableTask('上传')

  /**
   * Resolves with the order, or with `null` if the response is empty. If the server has refused the order, this tells
   * the user why, and resolves with `userInformed`.
   */
  async function sendOrder(): Promise<TrainingOrderResult | 'userInformed' | null> {
    const examFields = signUp.isExam.value ? await runUpload(examForm.uploadAndSerialize) : {}
    const closeOverlay = showOverlay('提交中...')
    try {
      const result = await trainingGenerateOrder({ ...getTicketFields(), ...getPersonFields(), ...examFields })
      // `type` is an `IDENTITY_ERROR`, or 0 if the server has accepted the identity numbers.
      const identityError = result?.type ?? 0
      if (identityError > 0) {
        toast(IDENTITY_MESSAGES[identityError] ?? '暂时无法报名，请联系客服')
        return 'userInformed'
      }
      // The server reports a sold out ticket with this code in the result, or by rejecting the request, see below.
      if (result?.code === TRAINING_ERROR.SOLD_OUT) {
        toast('门票已售罄')
        reloadAfterSoldOut()
        return 'userInformed'
      }
      return result
    } catch (error) {
      if (isRejection(error) && error.code === TRAINING_ERROR.SOLD_OUT) reloadAfterSoldOut()
      throw error // `usePurchase` tells the user.
    } finally {
      closeOverlay()
    }
  }

  function getTicketFields(): Fields {
    const mustComeAlone = Number(ticketInfo.value.saleType) === COMPANION_OPTION.NOT_ALLOWED
    const fields: Fields = {
      ticketId,
      type: mustComeAlone ? PARTICIPANT_MODE.BUYER_OF_SINGLE_TICKET : participants.participantMode.value,
      recommendId: signUp.promoterId,
      entryScene: getTrainingEntrySceneForOrder(),
      upgradeFromOrderId: choice.upgrade?.orderId,
      ticketItemIds: signUp.isExam.value ? examForm.getItemIds() : choice.optionId,
    }
    if (price.needsQuote.value) {
      // The server needs both to calculate the price again, even if the buyer comes alone.
      fields.colleaguesCountryCode = price.quote.countryCode.value
      fields.expectedTotalPrice = price.centsToPay.value! / 100 // In yuan.
    }
    return fields
  }

  function getPersonFields(): Fields {
    const { buyer, companion } = participants
    const fields: Fields = {}
    if (!choice.isAddingCompanion) {
      fields.telephone = buyer.fields.phone.value
      fields.name = buyer.fields.name.value
      fields.idCard = buyer.fields.identity.value
    }
    if (participants.hasCompanion.value) {
      fields.colleaguesTelephone = companion.fields.phone.value
      fields.colleaguesName = companion.fields.name.value
      fields.colleaguesIdCard = companion.fields.identity.value
    }
    return fields
  }

  /** Loads what is still available. The user has to choose the exams again, because one of them may be sold out. */
  function reloadAfterSoldOut() {
    examForm.selectedIds.value = []
    void signUp.request.reload()
  }

  return { sendOrder }
}
