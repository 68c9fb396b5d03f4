import { computed } from 'vue'
import { isRefusal, RequestError, required, type Fields } from '@/apis/http'
import {
  IDENTITY_REFUSAL,
  PARTY,
  SALE_TYPE,
  TRAINING_KIND,
  TRAINING_REFUSAL,
  type TrainingBuyExplain,
} from '@/apis/records/training'
import { getTrainingTicketDetail, trainingGenerateOrder } from '@/apis/study'
import { useCover, useLater, useStoppable } from '@/habits'
import { replace } from '@/navigation'
import { toast } from '@/platform/feedback'
import {
  isAgreed,
  QUERY_TYPE,
  tellPrice,
  usePurchase,
  type Choice,
  type Order,
  type QueryType,
} from '@/services/purchase'
import { keepTrainingPayment, trainingBusinessType } from '@/services/training'
import { getTrainingEntrySceneForOrder } from '@/services/trainingEntry'
import { fromCents, toCents } from '@/utils/prices'
import { TICKET_PAID, unpaidOrderOf } from '../places'
import { ticketProduct } from '../products'
import { noteSeat } from '../seats'
import type { Project } from '../useProject'
import type { SignUp } from './useSignUp'

const { SOJOURN, AI } = TRAINING_KIND

const MISMATCH = '*身份证号与姓名不匹配，请重新填写'
const IDENTITY_WORDS: Record<number, string | undefined> = {
  [IDENTITY_REFUSAL.BUYER_MISMATCH]: MISMATCH,
  [IDENTITY_REFUSAL.BUYER_USED]: '购票人身份证号已被使用',
  [IDENTITY_REFUSAL.COMPANION_MISMATCH]: MISMATCH,
  [IDENTITY_REFUSAL.COMPANION_USED]: '同行人身份证号已被使用',
}

/** By this the pay sheet asks for its methods. An AI ticket has to name it; a kind without one pays like a camp. */
function businessOf({ type = 0, paymentBusinessType: named }: TrainingBuyExplain): QueryType | undefined {
  if (Number(named) > 0) return Number(named) as QueryType
  if (type === AI) return undefined
  return type >= 1 && type <= SOJOURN ? trainingBusinessType({ trainType: type }) : QUERY_TYPE.CAMP
}

/** From the filled form to the paid order. */
export function useOrdering({ ticketId, pages }: Project, signUp: SignUp) {
  const cover = useCover()
  const later = useLater()
  const upload = useStoppable('上传')
  const { form, wanted, party, buyer, companion, quote, exam, amount, recommendId, isQuoted } = signUp

  const request = (): Fields => ({
    ticketId,
    type: Number(form.value.saleType) === SALE_TYPE.SINGLE ? PARTY.SINGLE : party.value,
    recommendId,
    entryScene: getTrainingEntrySceneForOrder(),
    upgradeFromOrderId: wanted.upgrade?.orderId,
    ticketItemIds: wanted.optionId,
    ...(!signUp.adding && {
      telephone: buyer.fields.phone.value,
      name: buyer.fields.name.value,
      idCard: buyer.fields.identity.value,
    }),
    ...(signUp.hasCompanion.value && {
      colleaguesTelephone: companion.fields.phone.value,
      colleaguesName: companion.fields.name.value,
      colleaguesIdCard: companion.fields.identity.value,
    }),
    ...(isQuoted.value && { colleaguesCountryCode: quote.code.value, expectedTotalPrice: amount.value! / 100 }),
  })

  function confirmQuote(seen: number) {
    if (businessOf(form.value)) return quote.confirm(seen, signUp.isAi)
    throw new RequestError(signUp.isAi ? 'AI短视频支付业务配置缺失' : '报名支付业务配置缺失')
  }

  function soldOut() {
    exam.chosenIds.value = []
    void signUp.record.reload()
  }

  /** Answers the order, or `false` once the member knows why there is none. */
  async function place() {
    const papers = signUp.isExam.value ? await upload(exam.send) : {}
    const uncover = cover('提交中...')
    try {
      const placed = await trainingGenerateOrder({ ...request(), ...papers })
      if (placed?.type && placed.type > 0) toast(IDENTITY_WORDS[placed.type] ?? '暂时无法报名，请联系客服')
      else if (placed?.code !== TRAINING_REFUSAL.SOLD_OUT) return placed
      else {
        toast('门票已售罄')
        soldOut()
      }
      return false
    } catch (error) {
      if (isRefusal(error) && error.code === TRAINING_REFUSAL.SOLD_OUT) soldOut()
      throw error
    } finally {
      uncover()
    }
  }

  async function order(choice: Choice): Promise<Order | false | null> {
    if (isQuoted.value && !(await confirmQuote(toCents(choice.amount)))) return false
    const placed = await place()
    if (placed === false) return false
    if (!placed?.orderCode) return null

    const { orderCode, orderId, totalPrice } = placed
    const { option } = form.value
    const name = option?.name ?? exam.chosen.value.map(({ itemName }) => itemName).join('、')
    if (name) noteSeat({ orderNo: orderCode, id: option?.id, name })
    const free = toCents(totalPrice) === 0
    if (!isAgreed(choice.amount, totalPrice)) {
      await tellPrice(totalPrice)
      later(0, () => replace(...unpaidOrderOf(ticketId)))
      return false
    }
    const toLodging = {
      ticketId,
      orderCode,
      paymentBusinessType: businessOf(form.value),
      nextUrl: `${pages.lodging}?ticketId=${ticketId}`,
    }
    if (form.value.hasAccMealConfig) keepTrainingPayment(toLodging)
    const { hasAccMealConfig } = free
      ? form.value
      : required(await getTrainingTicketDetail({ trainingTicketId: ticketId, recommendId }))
    return {
      orderNo: orderCode,
      orderId,
      amount: totalPrice,
      target: hasAccMealConfig ? { ...toLodging, free } : undefined,
    }
  }

  /** An upgrade, or a further exam, isn't paid for by the money for the same ticket. */
  function product() {
    const ticket = ticketProduct(ticketId, signUp.adding)
    const part = wanted.upgrade?.orderId || exam.chosen.value.map(({ id }) => id).join()
    return part ? { ...ticket, id: `${ticketId}-${part}` } : ticket
  }

  const purchase = usePurchase('ticket', { product, target: () => TICKET_PAID, order })

  const disabled = computed(() => amount.value === undefined || quote.pending.value || purchase.locked)

  function pay() {
    if (!signUp.check()) return
    const price = fromCents(amount.value!)
    if (amount.value === 0) void purchase.pay({ amount: price })
    else void purchase.offer({ queryType: businessOf(form.value), info: { price } })
  }

  return { purchase, disabled, pay }
}
