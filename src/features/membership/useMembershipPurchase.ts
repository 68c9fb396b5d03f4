import { computed, ref, watch, type Ref } from 'vue'
import { secondsFromNow, useCountdown } from '@/composables'
import { markPaymentConfirmed, isProductAwaitingConfirmation, type Purchase } from '@/services/purchase'
import { requireLoginAndPhoneNumber } from '@/store/gate'
import { columnProduct, VIP_PRODUCT } from './products'
import { useFreeUpgrade } from './useFreeUpgrade'
import { useMembershipPayment, type MembershipPaymentOptions, type PaidChoice } from './useMembershipPayment'

/** What the user can choose: `column`, `vip` (the membership), or `free` (the membership without a payment). */
export type PurchaseChoice = PaidChoice | 'free'

interface MembershipPurchaseOptions<PageRecord> extends MembershipPaymentOptions<PageRecord> {
  /** For how many seconds the user can still upgrade to the membership at a reduced price. */
  getUpgradeSecondsLeft: () => number | undefined
}

export interface MembershipPurchase {
  purchase: Purchase
  readonly isAgreementOpen: Readonly<Ref<boolean>>
  /** Whether a purchase or an upgrade is in progress, so that the user can't start another one. */
  readonly isBusy: Readonly<Ref<boolean>>
  /** Whether the user has paid, and the server hasn't confirmed that yet. */
  readonly isAwaitingConfirmation: Readonly<Ref<boolean>>
  /** How long the reduced price is still available, such as `02:03:04`. Empty if there is none. */
  readonly upgradeTimeLeft: Readonly<Ref<string>>
  start(choice: PurchaseChoice): void
  acceptAgreement(): void
  closeAgreement(): void
}

/**
 * Sells a column or the membership (会员), which includes all columns of the platform. After `start`, these steps follow:
 * 1. The user accepts the agreement.
 * 2. If the user isn't logged in or has no phone number, the app asks for that. The user then has to start again, but
 *    needn't accept the agreement again.
 * 3. `useMembershipPayment` opens the pay sheet. A free upgrade needs no pay sheet, so its request is sent immediately.
 */
export function useMembershipPurchase<PageRecord>(options: MembershipPurchaseOptions<PageRecord>): MembershipPurchase {
  const { getColumnId, request, isOwned, getUpgradeSecondsLeft } = options
  /** What the user has chosen, while the agreement is open. Otherwise `undefined`. */
  const pendingChoice = ref<PurchaseChoice>()
  /**
   * Whether the user has accepted the agreement, which is the same for all choices. It stays accepted until an order is
   * created, the user closes the pay sheet, or the reduced price expires. After a purchase with coins, the page opens
   * anew, so that nothing is accepted.
   */
  let hasAcceptedAgreement = false
  const forgetAgreement = () => {
    hasAcceptedAgreement = false
  }

  const { purchase, startPayment } = useMembershipPayment(options, {
    onOrderCreated: forgetAgreement,
    onSheetCanceled: forgetAgreement,
  })
  const upgradeForFree = useFreeUpgrade(request, (record) => isOwned(record, VIP_PRODUCT))
  const isBusy = computed(() => purchase.isLocked || upgradeForFree.isLocked.value)

  // The server may confirm a payment at any time, so this checks what the user owns whenever the page has loaded its
  // record.
  watch(
    request.data,
    (record) => {
      if (!record) return
      for (const product of [columnProduct(getColumnId()), VIP_PRODUCT]) {
        if (isOwned(record, product)) markPaymentConfirmed(product)
      }
    },
    { immediate: true },
  )

  function getReducedPriceEnd() {
    const secondsLeft = getUpgradeSecondsLeft() ?? 0
    return secondsLeft > 0 ? secondsFromNow(secondsLeft) : undefined
  }
  // When the reduced price expires, the user has to start again, so that nobody pays a price that they haven't seen.
  // The agreement closes as well, because accepting it would continue the purchase at the new price.
  const upgradeCountdown = useCountdown(getReducedPriceEnd, () => {
    forgetAgreement()
    closeAgreement()
    purchase.closeSheet()
    void request.reload()
  })

  function start(choice: PurchaseChoice) {
    if (isBusy.value) return
    if (hasAcceptedAgreement) continuePurchase(choice)
    else pendingChoice.value = choice // Opens the agreement.
  }

  function acceptAgreement() {
    const choice = pendingChoice.value
    closeAgreement()
    hasAcceptedAgreement = true
    if (choice) continuePurchase(choice)
  }

  function closeAgreement() {
    pendingChoice.value = undefined
  }

  /** The steps after the agreement. */
  function continuePurchase(choice: PurchaseChoice) {
    if (!requireLoginAndPhoneNumber()) return
    if (choice === 'free') void upgradeForFree()
    else startPayment(choice)
  }

  return {
    purchase,
    isAgreementOpen: computed(() => pendingChoice.value !== undefined),
    isBusy,
    isAwaitingConfirmation: computed(() => isProductAwaitingConfirmation(columnProduct(getColumnId()), VIP_PRODUCT)),
    upgradeTimeLeft: upgradeCountdown.text,
    start,
    acceptAgreement,
    closeAgreement,
  }
}
