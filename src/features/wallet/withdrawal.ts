import { applyWithdrawal, ifCanWithdrawal, myReward } from '@/apis/growth'
import { isRejection, RequestError, requireData, type Fields } from '@/apis/http'
import { useAction, useSubmission, usePageTimeout } from '@/composables'
import { push, replace, topPage, usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { toCentsOrZero, toCents, type Amount } from '@/utils/prices'

interface Withdrawable {
  /** In yuan, like `minimum`. */
  balance: Amount
  minimum: Amount
  /** An earlier withdrawal is under review. */
  isUnderReview?: boolean
}

/** Tells the user why they can't withdraw money. Empty if they can. */
export function getWithdrawalObstacle({ balance, minimum, isUnderReview }: Withdrawable): string {
  if (isUnderReview) return '提现审核中'
  return toCentsOrZero(balance) < toCents(minimum) ? `提现金额不能小于${minimum}元` : ''
}

/**
 * Returns an action that opens the withdrawal page, or tells the user why they can't withdraw money. `isAllowed` checks the
 * server's response; by default every response allows it.
 */
export function useOpenWithdrawalPage(isAllowed: (response: unknown) => boolean = () => true) {
  const page = usePage()
  return useAction(async (money: Withdrawable) => {
    const obstacle = getWithdrawalObstacle(money)
    if (obstacle) return toast(obstacle)
    const response = await withRejectionShown(ifCanWithdrawal({}, { ignoreToast: true }))
    const isPageOpen = topPage.value === page
    if (isAllowed(response) && isPageOpen) {
      await push('pages/profile/withdrawals/Withdrawals', { minimum: money.minimum })
    }
  })
}

/**
 * Submits a withdrawal and opens the result page. `getObstacle` runs right before the withdrawal is sent, and only then: if
 * an earlier attempt has arrived after all, the balance is used up, which must not look like an error.
 */
export function useWithdrawalSubmission(getObstacle: () => string = () => '') {
  const later = usePageTimeout()
  const isUnderReview = async () => Boolean(requireData(await myReward()).locked)
  return useSubmission({
    isUnique: true,
    async send(details: Fields, signal) {
      const obstacle = getObstacle()
      if (obstacle) throw new RequestError(obstacle)
      return withRejectionShown(applyWithdrawal(details, { ignoreToast: true, signal }))
    },
    receiptCheck: {
      // The server accepts one withdrawal at a time, but doesn't tell to which account it goes. If one was under review before,
      // it may be another one, submitted on another phone.
      takeSnapshot: isUnderReview,
      wasReceived: async (_, wasUnderReview) => (wasUnderReview === false ? isUnderReview() : 'unknown'),
    },
    // If the user has opened another page meanwhile, the result waits until they return.
    onSuccess: () => later(0, () => replace('pages/shoping/withdrawalsResult/WithdrawalsResult')),
    lockAfterSuccess: true,
  })
}

/** Shows the message of every rejection, because this is about money. For some codes the request layer wouldn't show it. */
async function withRejectionShown<T>(request: Promise<T>): Promise<T> {
  try {
    return await request
  } catch (error) {
    if (isRejection(error)) toast(error.userMessage)
    throw error
  }
}
