import { computed, ref, watch } from 'vue'
import { getColumnPayInfo, getUserIntegralPayInfo } from '@/apis/growth'
import { requireData } from '@/apis/http'
import { buyRightnow } from '@/apis/member'
import type { PriceInfo } from '@/apis/records/payment'
import { buyFreeVip, generateOrderNO } from '@/apis/study'
import { secondsFromNow, useCountdown, useLoadingOverlay, useSubmission, type RequestState } from '@/composables'
import { toast } from '@/platform/feedback'
import {
  COIN_BUY_TYPE,
  isAwaitingConfirmation,
  confirmPaymentOf,
  usePurchase,
  type Offer,
  type Product,
  type Purchase,
  type QueryType,
} from '@/services/purchase'
import { requireLoginAndPhone } from '@/store/gate'
import { closePlayer, type ItemId } from '@/store/player'
import { toCents } from '@/utils/prices'
import { wait } from '@/utils/wait'
import { columnProduct, VIP_PRODUCT } from './products'

type PaidOption = 'column' | 'vip'
/** What the user can get: a column, the membership, or the membership as a free upgrade. */
export type MembershipOption = PaidOption | 'free'

interface MembershipPurchaseOptions<R> {
  columnId: () => ItemId
  columnName: () => string | undefined
  /** The route that shows what was bought. */
  target: () => string
  /** The id of the user who has recommended the offer. May be empty. */
  promoterId: () => ItemId
  /** Loads the page's record, which tells what the user has already bought. */
  request: Pick<RequestState<R>, 'data' | 'reload'>
  isOwned: (record: R, product: Product) => boolean | undefined
  /** The type by which the server finds the payment. */
  queryTypes: Record<PaidOption, QueryType>
  /** For how many seconds the user can still upgrade at a reduced price, according to the page's record. */
  upgradeSecondsLeft: () => number | undefined
  /** Users of the iOS app can pay from their coin balance. */
  acceptsCoins?: boolean
}

export interface MembershipPurchase {
  purchase: Purchase
  /** The agreement is shown, and this is what the user gets after accepting it. */
  readonly agreementFor: { readonly value: MembershipOption | undefined }
  /** Nothing can be bought now. */
  readonly isBusy: { readonly value: boolean }
  /** The user has paid, and the server hasn't confirmed that yet. */
  readonly isConfirming: { readonly value: boolean }
  /** How long the reduced price is still available, such as `02:03:04`. Empty if there is none. */
  readonly upgradeTimeLeft: { readonly value: string }
  start(option: MembershipOption): void
  acceptAgreement(): void
  closeAgreement(): void
}

const UPGRADE_TOAST_MS = 1500
const BUY_TYPES: Record<PaidOption, string> = { column: 'COLUMN', vip: 'VIP' }
const COIN_BUY_TYPES = { column: COIN_BUY_TYPE.COLUMN, vip: COIN_BUY_TYPE.VIP }

/**
 * Sells a column or the membership. After `start`, these steps follow:
 * 1. The user accepts the agreement. This is valid until an order is created or the pay sheet is closed.
 * 2. The user logs in and adds a phone number, if that is missing.
 * 3. The pay sheet opens. For a free upgrade there is none: the request is sent at once.
 */
export function useMembershipPurchase<R>(options: MembershipPurchaseOptions<R>): MembershipPurchase {
  const { columnId, columnName, target, promoterId, request, isOwned, queryTypes } = options
  const agreementFor = ref<MembershipOption>()
  const showLoadingOverlay = useLoadingOverlay()
  let hasAcceptedAgreement = false
  let selectedOption: PaidOption = 'column'
  let priceInfo: PriceInfo | undefined

  const purchase = usePurchase('course', {
    product: () => (selectedOption === 'vip' ? VIP_PRODUCT : columnProduct(columnId(), columnName())),
    target,
    payWithCoins: options.acceptsCoins ? payWithCoins : undefined,
    async checkOwned(product) {
      const record = await request.reload()
      return record && isOwned(record, product)
    },
    async createOrder({ integral }) {
      const promoteId = promoterId()
      const payFields = promoteId ? { promoteId } : {}
      const order = await generateOrderNO({
        ...payFields,
        ...getDiscountFields(),
        columnId: columnId(),
        buyType: BUY_TYPES[selectedOption],
        integral,
        payWay: 'MONEY',
      })
      if (order?.orderId) hasAcceptedAgreement = false
      return order && { ...order, payFields, queryType: queryTypes[selectedOption] }
    },
  })

  function payWithCoins() {
    return buyRightnow({
      teacId: columnId(),
      buyType: COIN_BUY_TYPES[selectedOption],
      integral: 0,
      ...getDiscountFields(),
    })
  }

  /** Some users get a column at a discount. Then the order has to contain their price. */
  function getDiscountFields() {
    const discountPrice = priceInfo?.columnDiscountsPrice
    const hasDiscount = selectedOption === 'column' && toCents(discountPrice) > 0
    return hasDiscount ? { columnDiscountsPrice: String(discountPrice) } : {}
  }

  watch(
    request.data,
    (record) => {
      if (!record) return
      const ownedProducts = [columnProduct(columnId()), VIP_PRODUCT].filter((product) => isOwned(record, product))
      ownedProducts.forEach(confirmPaymentOf)
    },
    { immediate: true },
  )
  watch(
    () => purchase.sheetOffer,
    (sheetOffer) => {
      const wasClosedByUser = !sheetOffer && !purchase.isLocked
      if (wasClosedByUser) hasAcceptedAgreement = false
    },
  )

  async function loadOffer(): Promise<Offer> {
    const queryType = queryTypes[selectedOption]
    if (selectedOption === 'column') {
      priceInfo = await getColumnPayInfo({ columnId: columnId() })
      return { variant: 'column', queryType, priceInfo }
    }
    priceInfo = await getUserIntegralPayInfo({ buyType: 1, columnId: columnId() })
    return { variant: 'general', queryType, priceInfo }
  }

  const upgrade = useSubmission({
    verb: '升级',
    isUnique: true,
    async send(_: void, signal) {
      const closeLoadingOverlay = showLoadingOverlay('正在加载')
      try {
        return await buyFreeVip({}, { signal })
      } finally {
        closeLoadingOverlay()
      }
    },
    receiptCheck: { wasReceived: async () => isOwned(requireData(await request.reload()), VIP_PRODUCT) ?? 'unknown' },
    async onSuccess() {
      closePlayer() // It may be playing the free sample of a lesson, which is now available in full.
      toast('升级成功')
      await wait(UPGRADE_TOAST_MS)
      await request.reload()
    },
  })

  function getUpgradeEnd() {
    const secondsLeft = options.upgradeSecondsLeft()
    return secondsLeft && secondsLeft > 0 ? secondsFromNow(secondsLeft) : undefined
  }
  // Then the price changes, so the user has to start again. The agreement closes as well: accepting it could take the new
  // price
  // from the coin balance at once.
  const upgradeCountdown = useCountdown(getUpgradeEnd, () => {
    hasAcceptedAgreement = false
    agreementFor.value = undefined
    purchase.closeSheet()
    void request.reload()
  })

  const isBusy = computed(() => purchase.isLocked || upgrade.isRunning.value)

  function start(option: MembershipOption) {
    if (isBusy.value) return
    if (!hasAcceptedAgreement) {
      agreementFor.value = option
      return
    }
    if (!requireLoginAndPhone()) return
    if (option === 'free') {
      void upgrade()
    } else {
      selectedOption = option
      void purchase.start(loadOffer)
    }
  }

  return {
    purchase,
    agreementFor,
    isBusy,
    isConfirming: computed(() => isAwaitingConfirmation(columnProduct(columnId()), VIP_PRODUCT)),
    upgradeTimeLeft: upgradeCountdown.text,
    start,
    acceptAgreement() {
      const option = agreementFor.value
      agreementFor.value = undefined
      hasAcceptedAgreement = true
      if (option) start(option)
    },
    closeAgreement() {
      agreementFor.value = undefined
    },
  }
}
