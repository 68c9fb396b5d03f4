import { isRejection, RequestError, requireData, type Fields } from '@/apis/http'
import { applyWithdrawal, ifCanWithdrawal, myReward } from '@/apis/wallet'
import { useAction, useRunWhenOnTop, useSubmission } from '@/composables'
import { push, replace, topPage, usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { toCents, toCentsOrZero, type Amount } from '@/utils/prices'

/** Users withdraw the money that they have earned. A withdrawal always contains the whole balance. */

interface Balance {
  /** In yuan. */
  balance: Amount
  /** The lowest amount of a withdrawal, in yuan. */
  minimum: Amount
  /** An earlier withdrawal is under review. */
  isUnderReview?: boolean
}

/** Says why the user can't withdraw the balance. Returns an empty string if they can. */
export function getWithdrawalObstacle({ balance, minimum, isUnderReview }: Balance): string {
  if (isUnderReview) return '提现审核中'
  const isBelowMinimum = toCentsOrZero(balance) < toCents(minimum)
  return isBelowMinimum ? `提现金额不能小于${minimum}元` : ''
}

/**
 * Returns an action that opens the withdrawal page. If the user can't withdraw anything, a toast says why. Some pages
 * also have to check the server's response with `isAllowed`.
 */
export function useOpenWithdrawalPage(isAllowed: (response: unknown) => boolean = () => true) {
  const page = usePage()
  return useAction(async (balance: Balance) => {
    const obstacle = getWithdrawalObstacle(balance)
    if (obstacle) return toast(obstacle)
    const response = await withRejectionShown(ifCanWithdrawal({}, { ignoreToast: true }))
    const isStillOnPage = topPage.value === page
    if (isAllowed(response) && isStillOnPage) {
      await push('pages/profile/withdrawals/Withdrawals', { minimum: balance.minimum })
    }
  })
}

/**
 * Submits a withdrawal, and then opens the page with the result. `getObstacle` returns why the user can't withdraw the
 * balance, or an empty string. It runs right before the request is sent. When the user tries again after a lost response,
 * the app has checked by then whether the first attempt has arrived, which would explain an empty balance.
 */
export function useWithdrawalSubmission(getObstacle: () => string = () => '') {
  const runWhenOnTop = useRunWhenOnTop()
  const isUnderReview = async () => Boolean(requireData(await myReward()).locked)
  return useSubmission({
    isIdempotent: true,
    async send(details: Fields, signal) {
      const obstacle = getObstacle()
      if (obstacle) throw new RequestError(obstacle)
      return withRejectionShown(applyWithdrawal(details, { ignoreToast: true, signal }))
    },
    lostResponseCheck: {
      // The server reviews one withdrawal at a time, and doesn't tell to which account it goes. If a withdrawal was
      // under review before, the current one may be the same, submitted on another phone.
      takeSnapshot: isUnderReview,
      wasReceived: async (_, wasUnderReview) => (wasUnderReview === false ? isUnderReview() : 'unknown'),
    },
    // If the user has opened another page meanwhile, the result waits until they return.
    onSuccess: () => runWhenOnTop(() => replace('pages/shoping/withdrawalsResult/WithdrawalsResult')),
    lockAfterSuccess: true,
  })
}

/**
 * Shows the message of every rejection, because this is about money. By default, the app shows no message for some
 * response codes.
 */
async function withRejectionShown<T>(request: Promise<T>): Promise<T> {
  try {
    return await request
  } catch (error) {
    if (isRejection(error)) toast(error.userMessage)
    throw error
  }
}
