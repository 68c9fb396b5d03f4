import { computed, ref, watch, type Ref } from 'vue'
import { secondsFromNow, useCountdown } from '@/composables'
import { markPaymentConfirmed, isProductAwaitingConfirmation, type Purchase } from '@/services/purchase'
import { requireLoginAndPhone } from '@/store/gate'
import { columnProduct, VIP_PRODUCT } from './products'
import { useFreeUpgrade } from './useFreeUpgrade'
import { useOfferPurchase, type OfferPurchaseOptions, type PaidOption } from './useOfferPurchase'

/** What the user can choose: `column`, `vip` (the membership), or `free` (the membership without a payment). */
export type OfferOption = PaidOption | 'free'

interface MembershipPurchaseOptions<PageRecord> extends OfferPurchaseOptions<PageRecord> {
  /** For how many seconds the user can still upgrade to the membership at a reduced price. */
  upgradeSecondsLeft: () => number | undefined
}

export interface MembershipPurchase {
  purchase: Purchase
  /** What the user has chosen, while the agreement is open. Otherwise `undefined`. */
  readonly pendingOption: Readonly<Ref<OfferOption | undefined>>
  /** A purchase or an upgrade is in progress, so the user can't start another one. */
  readonly isBusy: Readonly<Ref<boolean>>
  /** The user has paid, and the server hasn't confirmed that yet. */
  readonly isAwaitingConfirmation: Readonly<Ref<boolean>>
  /** How long the reduced price is still available, such as `02:03:04`. Empty if there is none. */
  readonly upgradeTimeLeft: Readonly<Ref<string>>
  start(option: OfferOption): void
  acceptAgreement(): void
  closeAgreement(): void
}

/**
 * Sells a column or the membership (会员), which includes all columns of the platform. After `start`, these steps follow:
 * 1. The user accepts the agreement.
 * 2. If the user isn't logged in or has no phone number, the app asks for that. The user then has to start again, but
 *    needn't accept the agreement again.
 * 3. The pay sheet opens. A free upgrade needs no pay sheet, so its request is sent at once.
 */
export function useMembershipPurchase<PageRecord>(options: MembershipPurchaseOptions<PageRecord>): MembershipPurchase {
  const { columnId, request, isOwned } = options
  const pendingOption = ref<OfferOption>()
  /**
   * The agreement is the same for all options. It stays accepted until an order is created, the user closes the pay
   * sheet, or the reduced price expires.
   */
  let hasAcceptedAgreement = false
  const forgetAgreement = () => {
    hasAcceptedAgreement = false
  }

  const { purchase, startPurchase } = useOfferPurchase(options, { onOrderCreated: forgetAgreement })
  const upgradeForFree = useFreeUpgrade(request, (record) => isOwned(record, VIP_PRODUCT))
  const isBusy = computed(() => purchase.isLocked || upgradeForFree.isRunning.value)

  watch(
    request.data,
    (record) => {
      if (!record) return
      for (const product of [columnProduct(columnId()), VIP_PRODUCT]) {
        if (isOwned(record, product)) markPaymentConfirmed(product)
      }
    },
    { immediate: true },
  )
  watch(
    () => purchase.sheetOffer,
    (sheetOffer) => {
      // When the user pays, the sheet closes as well, but then the purchase is locked.
      const wasClosedByUser = !sheetOffer && !purchase.isLocked
      if (wasClosedByUser) forgetAgreement()
    },
  )

  function getReducedPriceEnd() {
    const secondsLeft = options.upgradeSecondsLeft() ?? 0
    return secondsLeft > 0 ? secondsFromNow(secondsLeft) : undefined
  }
  // When the reduced price expires, the user has to start again, so that nobody pays a price that they haven't seen.
  // The agreement closes as well, because accepting it would continue the purchase at the new price.
  const upgradeCountdown = useCountdown(getReducedPriceEnd, () => {
    forgetAgreement()
    pendingOption.value = undefined
    purchase.closeSheet()
    void request.reload()
  })

  function start(option: OfferOption) {
    if (isBusy.value) return
    if (!hasAcceptedAgreement) {
      pendingOption.value = option // Opens the agreement.
      return
    }
    if (!requireLoginAndPhone()) return
    if (option === 'free') void upgradeForFree()
    else startPurchase(option)
  }

  function acceptAgreement() {
    const option = pendingOption.value
    pendingOption.value = undefined
    hasAcceptedAgreement = true
    if (option) start(option)
  }

  return {
    purchase,
    pendingOption,
    isBusy,
    isAwaitingConfirmation: computed(() => isProductAwaitingConfirmation(columnProduct(columnId()), VIP_PRODUCT)),
    upgradeTimeLeft: upgradeCountdown.text,
    start,
    acceptAgreement,
    closeAgreement() {
      pendingOption.value = undefined
    },
  }
}
