import { computed, ref, watch } from 'vue'
import { secondsFromNow, useCountdown } from '@/composables'
import { markPaymentConfirmed, isProductAwaitingConfirmation, type Purchase } from '@/services/purchase'
import { requireLoginAndPhone } from '@/store/gate'
import { columnProduct, VIP_PRODUCT } from './products'
import { useFreeUpgrade } from './useFreeUpgrade'
import { useOfferPurchase, type OfferPurchaseOptions, type PaidOption } from './useOfferPurchase'

/** What the user can get: a column, the membership, or the membership as a free upgrade. */
export type MembershipOption = PaidOption | 'free'

interface MembershipPurchaseOptions<R> extends OfferPurchaseOptions<R> {
  /** For how many seconds the user can still upgrade at a reduced price, according to the page's record. */
  upgradeSecondsLeft: () => number | undefined
}

export interface MembershipPurchase {
  purchase: Purchase
  /** While the agreement is open, this is what the user gets after accepting it. */
  readonly agreementFor: { readonly value: MembershipOption | undefined }
  /** A purchase or an upgrade is in progress, so the user can't start another one. */
  readonly isBusy: { readonly value: boolean }
  /** The user has paid, and the server hasn't confirmed that yet. */
  readonly isConfirming: { readonly value: boolean }
  /** How long the reduced price is still available, such as `02:03:04`. Empty if there is none. */
  readonly upgradeTimeLeft: { readonly value: string }
  start(option: MembershipOption): void
  acceptAgreement(): void
  closeAgreement(): void
}

/**
 * Sells a column or the membership (会员), which includes all columns of the platform. After `start`, these steps follow:
 * 1. The user accepts the agreement. This is valid until an order is created or the pay sheet is closed.
 * 2. The user logs in and adds a phone number, if that is missing.
 * 3. The pay sheet opens. A free upgrade needs no pay sheet, so its request is sent at once.
 */
export function useMembershipPurchase<R>(options: MembershipPurchaseOptions<R>): MembershipPurchase {
  const { columnId, request, isOwned } = options
  const agreementFor = ref<MembershipOption>()
  let hasAcceptedAgreement = false

  const { purchase, startPurchase } = useOfferPurchase(options, () => {
    hasAcceptedAgreement = false
  })
  const upgradeForFree = useFreeUpgrade(request, (record) => isOwned(record, VIP_PRODUCT))
  const isBusy = computed(() => purchase.isLocked || upgradeForFree.isRunning.value)

  watch(
    request.data,
    (record) => {
      if (!record) return
      const ownedProducts = [columnProduct(columnId()), VIP_PRODUCT].filter((product) => isOwned(record, product))
      ownedProducts.forEach(markPaymentConfirmed)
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

  function getUpgradeEnd() {
    const secondsLeft = options.upgradeSecondsLeft()
    return secondsLeft && secondsLeft > 0 ? secondsFromNow(secondsLeft) : undefined
  }
  // At the end of the countdown, the price rises. The user has to start again, so that nobody pays a price that they
  // haven't seen. The agreement closes as well, because a purchase with coins follows immediately when the user accepts it.
  const upgradeCountdown = useCountdown(getUpgradeEnd, () => {
    hasAcceptedAgreement = false
    agreementFor.value = undefined
    purchase.closeSheet()
    void request.reload()
  })

  function start(option: MembershipOption) {
    if (isBusy.value) return
    if (!hasAcceptedAgreement) {
      agreementFor.value = option
      return
    }
    if (!requireLoginAndPhone()) return
    if (option === 'free') void upgradeForFree()
    else startPurchase(option)
  }

  function acceptAgreement() {
    const option = agreementFor.value
    agreementFor.value = undefined
    hasAcceptedAgreement = true
    if (option) start(option)
  }

  return {
    purchase,
    agreementFor,
    isBusy,
    isConfirming: computed(() => isProductAwaitingConfirmation(columnProduct(columnId()), VIP_PRODUCT)),
    upgradeTimeLeft: upgradeCountdown.text,
    start,
    acceptAgreement,
    closeAgreement() {
      agreementFor.value = undefined
    },
  }
}
