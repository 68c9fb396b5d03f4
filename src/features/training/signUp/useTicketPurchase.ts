import { computed } from 'vue'
import { isRejection, RequestError, requireData, type Fields } from '@/apis/http'
import {
  IDENTITY_ERROR,
  PARTICIPANTS,
  SALE_TYPE,
  TRAIN_TYPE,
  TRAINING_ERROR,
  type TrainingBuyExplain,
  type TrainingOrderResult,
} from '@/apis/records/training'
import { getTrainingTicketDetail, trainingGenerateOrder } from '@/apis/study'
import { useCancelableTask, useLoadingOverlay, usePageTimeout } from '@/composables'
import { replace } from '@/navigation'
import { toast } from '@/platform/feedback'
import { trainingPaymentToFinish } from '@/services/handovers'
import {
  isPriceAccepted,
  QUERY_TYPE,
  showPriceChange,
  usePurchase,
  type Order,
  type PaymentChoice,
  type QueryType,
} from '@/services/purchase'
import { getTicketQueryType } from '@/services/training'
import { getTrainingEntrySceneForOrder } from '@/services/trainingEntry'
import { formatCents, toCents } from '@/utils/prices'
import { storeOrderedOption } from '../orderedOptions'
import { TICKET_PAID_ROUTE, unpaidOrderRoute } from '../routes'
import { createTicketProduct } from '../products'
import type { Project } from '../useProject'
import type { SignUp } from './useSignUp'

const IDENTITY_MISMATCH = '*身份证号与姓名不匹配，请重新填写'
const IDENTITY_ERRORS: Record<number, string | undefined> = {
  [IDENTITY_ERROR.BUYER_MISMATCH]: IDENTITY_MISMATCH,
  [IDENTITY_ERROR.BUYER_USED]: '购票人身份证号已被使用',
  [IDENTITY_ERROR.COMPANION_MISMATCH]: IDENTITY_MISMATCH,
  [IDENTITY_ERROR.COMPANION_USED]: '同行人身份证号已被使用',
}

/** Orders the ticket for the people in the sign-up form, and pays for it. */
export function useTicketPurchase({ ticketId, pages }: Project, signUp: SignUp) {
  const { form, choice: signUpChoice, isAddingCompanion, examForm, quote, amountToPay, needsQuote } = signUp
  const showOverlay = useLoadingOverlay()
  const runLater = usePageTimeout()
  const runUpload = useCancelableTask('上传')

  const purchase = usePurchase('ticket', { product: getProduct, target: () => TICKET_PAID_ROUTE, createOrder })
  const isDisabled = computed(() => amountToPay.value === undefined || quote.isPending.value || purchase.isLocked)

  function pay() {
    if (!signUp.validate()) return
    const price = formatCents(amountToPay.value!)
    if (amountToPay.value === 0) void purchase.pay({ amount: price })
    else void purchase.start({ queryType: getQueryType(form.value), priceInfo: { price } })
  }

  /** An upgrade and further exams are products of their own, since the user has paid for the same ticket before. */
  function getProduct() {
    const ticket = createTicketProduct(ticketId, isAddingCompanion)
    const examIds = examForm.selectedExams.value.map(({ id }) => id).join()
    const part = signUpChoice.upgrade?.orderId || examIds
    return part ? { ...ticket, id: `${ticketId}-${part}` } : ticket
  }

  async function createOrder(paymentChoice: PaymentChoice): Promise<Order | false | null> {
    if (needsQuote.value) {
      const isPriceUnchanged = await confirmQuote(toCents(paymentChoice.amount))
      if (!isPriceUnchanged) return false
    }
    const order = await sendOrder()
    if (order === false) return false
    if (!order?.orderCode) return null

    const { orderCode, orderId, totalPrice } = order
    rememberOption(orderCode)
    if (!isPriceAccepted(paymentChoice.amount, totalPrice)) {
      await showPriceChange(totalPrice)
      runLater(0, () => replace(...unpaidOrderRoute(ticketId)))
      return false
    }

    const isFree = toCents(totalPrice) === 0
    const paymentBeforeLodging = {
      ticketId,
      orderCode,
      paymentBusinessType: getQueryType(form.value),
      nextUrl: `${pages.lodging}?ticketId=${ticketId}`,
    }
    if (form.value.hasAccMealConfig) trainingPaymentToFinish.set(paymentBeforeLodging)
    const hasLodging = isFree ? form.value.hasAccMealConfig : await loadHasLodging()
    return {
      orderNo: orderCode,
      orderId,
      amount: totalPrice,
      target: hasLodging ? { ...paymentBeforeLodging, free: isFree } : undefined,
    }
  }

  function confirmQuote(shownCents: number): Promise<boolean> {
    if (getQueryType(form.value)) return quote.confirmPrice(shownCents, signUp.isAi)
    throw new RequestError(signUp.isAi ? 'AI短视频支付业务配置缺失' : '报名支付业务配置缺失')
  }

  /** Resolves with `false` if there is no order, and the user has been told why. */
  async function sendOrder(): Promise<TrainingOrderResult | false | null> {
    const examFields = signUp.isExam.value ? await runUpload(examForm.uploadAndSerialize) : {}
    const closeOverlay = showOverlay('提交中...')
    try {
      const result = await trainingGenerateOrder({ ...getOrderFields(), ...examFields })
      if (result?.type && result.type > 0) {
        toast(IDENTITY_ERRORS[result.type] ?? '暂时无法报名，请联系客服')
        return false
      }
      if (result?.code === TRAINING_ERROR.SOLD_OUT) {
        toast('门票已售罄')
        reloadExams()
        return false
      }
      return result
    } catch (error) {
      if (isRejection(error) && error.code === TRAINING_ERROR.SOLD_OUT) reloadExams()
      throw error
    } finally {
      closeOverlay()
    }
  }

  function getOrderFields(): Fields {
    const { buyer, companion, participants, recommendId } = signUp
    const allowsNoCompanion = Number(form.value.saleType) === SALE_TYPE.WITHOUT_COMPANION
    const fields: Fields = {
      ticketId,
      type: allowsNoCompanion ? PARTICIPANTS.SINGLE_TICKET : participants.value,
      recommendId,
      entryScene: getTrainingEntrySceneForOrder(),
      upgradeFromOrderId: signUpChoice.upgrade?.orderId,
      ticketItemIds: signUpChoice.optionId,
    }
    if (!isAddingCompanion) {
      fields.telephone = buyer.fields.phone.value
      fields.name = buyer.fields.name.value
      fields.idCard = buyer.fields.identity.value
    }
    if (signUp.hasCompanion.value) {
      fields.colleaguesTelephone = companion.fields.phone.value
      fields.colleaguesName = companion.fields.name.value
      fields.colleaguesIdCard = companion.fields.identity.value
    }
    if (needsQuote.value) {
      fields.colleaguesCountryCode = quote.countryCode.value
      fields.expectedTotalPrice = amountToPay.value! / 100
    }
    return fields
  }

  /** An exam has sold out since the form was loaded. */
  function reloadExams() {
    examForm.selectedIds.value = []
    void signUp.request.reload()
  }

  /** The page of the order shows what was ordered. */
  function rememberOption(orderNo: string) {
    const { option } = form.value
    const examNames = examForm.selectedExams.value.map(({ itemName }) => itemName).join('、')
    const name = option?.name ?? examNames
    if (name) storeOrderedOption({ orderNo, id: option?.id, name })
  }

  async function loadHasLodging(): Promise<boolean | undefined> {
    const { recommendId } = signUp
    const ticket = requireData(await getTrainingTicketDetail({ trainingTicketId: ticketId, recommendId }))
    return ticket.hasAccMealConfig
  }

  return { purchase, isDisabled, pay }
}

/**
 * The number by which the pay sheet asks for the payment methods. AI tickets have to name it. Tickets of an unknown type are
 * paid like those of camps.
 */
function getQueryType({ type = 0, paymentBusinessType }: TrainingBuyExplain): QueryType | undefined {
  const ownQueryType = Number(paymentBusinessType)
  if (ownQueryType > 0) return ownQueryType as QueryType
  if (type === TRAIN_TYPE.AI) return undefined
  const isKnownType = type >= TRAIN_TYPE.PLAIN && type <= TRAIN_TYPE.SOJOURN
  return isKnownType ? getTicketQueryType({ trainType: type }) : QUERY_TYPE.CAMP
}
