/** Users withdraw the money that they have earned. A withdrawal always contains the whole balance. */

import { isRejection, RequestError, requireData, type Fields } from '@/apis/http'
import { applyWithdrawal, checkWithdrawal, myReward } from '@/apis/wallet'
import { useAction, useHasUserLeft, useRunWhenOnTop, useSubmission } from '@/composables'
import { push, replace } from '@/navigation'
import { toast } from '@/platform/feedback'
import { toCentsOrZero, type Amount } from '@/utils/prices'

interface WithdrawalConditions {
  /** In yuan. */
  balance: Amount
  /** The lowest amount of a withdrawal, in yuan. */
  minimum: Amount
  /** Whether an earlier withdrawal is under review. */
  isUnderReview?: boolean
}

/** Returns the message for a user who can't withdraw the balance, or an empty string for one who can. */
export function getWithdrawalError({ balance, minimum, isUnderReview }: WithdrawalConditions): string {
  if (isUnderReview) return '提现审核中'
  const isBelowMinimum = toCentsOrZero(balance) < toCentsOrZero(minimum)
  return isBelowMinimum ? `提现金额不能小于${minimum}元` : ''
}

/**
 * Returns an action that opens the withdrawal page. If the balance can't be withdrawn, or if the server rejects the
 * request, a toast says why.
 *
 * The server can also refuse a withdrawal in a successful response, which contains no reason. Pages where this happens
 * pass `isAllowed`, which reads the response. If it returns false, nothing happens.
 */
export function useOpenWithdrawalPage(isAllowed: (response: unknown) => boolean = () => true) {
  const hasUserLeft = useHasUserLeft()
  return useAction(async (conditions: WithdrawalConditions) => {
    const errorMessage = getWithdrawalError(conditions)
    if (errorMessage) return toast(errorMessage)
    const response = await toastRejection(checkWithdrawal({}, { ignoreToast: true }))
    if (isAllowed(response) && !hasUserLeft()) {
      await push('pages/profile/withdrawals/Withdrawals', { minimum: conditions.minimum })
    }
  })
}

/**
 * Submits a withdrawal, and then opens the page with the result.
 *
 * `getError` returns why the user can't withdraw the balance, or an empty string. Pass it here instead of checking the
 * balance before you submit: if the response to an earlier attempt was lost, that attempt may have emptied the balance.
 * The app first finds out whether it has succeeded, and calls `getError` only if it has to send the request again.
 */
export function useWithdrawalSubmission(getError: () => string = () => '') {
  const runWhenOnTop = useRunWhenOnTop()
  return useSubmission({
    // The app can send a withdrawal again without asking the user: while one is under review, the server rejects any
    // other, so the money can't be withdrawn twice.
    isSafeToResend: true,
    async send(details: Fields, signal) {
      const errorMessage = getError()
      if (errorMessage) throw new RequestError(errorMessage) // `useSubmission` shows the message.
      return toastRejection(applyWithdrawal(details, { ignoreToast: true, signal }))
    },
    // Without this check, a user whose withdrawal has arrived would submit it again, and only see that rejection.
    lostResponseCheck: {
      takeSnapshot: fetchIsUnderReview,
      async wasReceived(_details, wasUnderReviewBefore) {
        // The server doesn't say to which account a withdrawal goes. If one was under review before, or if that isn't
        // known, the current one may have been submitted on another phone.
        const isSnapshotUsable = wasUnderReviewBefore === false
        return isSnapshotUsable ? fetchIsUnderReview() : 'unknown'
      },
    },
    // If the user has opened another page meanwhile, the result waits until they return.
    onSuccess: () => runWhenOnTop(() => replace('pages/shoping/withdrawalsResult/WithdrawalsResult')),
    lockAfterSuccess: true,
  })
}

/** Asks the server whether a withdrawal is under review. There can only be one at a time. */
async function fetchIsUnderReview(): Promise<boolean> {
  const { locked } = requireData(await myReward())
  return Boolean(locked)
}

/**
 * Shows the message if the server rejects the request. By default, the app shows no message for some response codes,
 * but users have to know what happens to their money.
 */
async function toastRejection<T>(request: Promise<T>): Promise<T> {
  try {
    return await request
  } catch (error) {
    if (isRejection(error)) toast(error.userMessage)
    throw error
  }
}
