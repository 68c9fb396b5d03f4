import { applyWithdrawal, ifCanWithdrawal, myReward } from '@/apis/growth'
import { isRefusal, RequestError, required, type Fields } from '@/apis/http'
import { useAction, useHandIn, useLater } from '@/habits'
import { push, replace, topPage, usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { centsOf, toCents, type Amount } from '@/utils/prices'

interface Withdrawable {
  balance: Amount
  minimum: Amount
  /** An application is under review. */
  locked?: boolean
}

/** Why nothing can be withdrawn; empty when it can. */
export function obstacleTo({ balance, minimum, locked }: Withdrawable): string {
  if (locked) return '提现审核中'
  return centsOf(balance) < toCents(minimum) ? `提现金额不能小于${minimum}元` : ''
}

const QUIET = { ignoreToast: true }
/** About money every refusal is told, also those that the request layer keeps to itself. */
function tellRefusal(error: unknown): never {
  if (isRefusal(error)) toast(error.words)
  throw error
}

/** Opens the withdrawal page, if nothing stands against it. `allows` judges the server's answer. */
export function useWithdrawalEntry(allows: (answer: unknown) => boolean = () => true) {
  const page = usePage()
  return useAction(async (money: Withdrawable) => {
    const obstacle = obstacleTo(money)
    if (obstacle) return toast(obstacle)
    const answer = await ifCanWithdrawal({}, QUIET).catch(tellRefusal)
    if (allows(answer) && topPage.value === page)
      await push('pages/profile/withdrawals/Withdrawals', { minimum: money.minimum })
  })
}

/**
 * Files an application; the result takes the page's place, at the latest when the member is back on it. `obstacle` is
 * looked at only as a new one goes out: one that has arrived unheard leaves no balance behind.
 */
export function useApplication(obstacle: () => string = () => '') {
  const later = useLater()
  const isUnderReview = async () => Boolean(required(await myReward()).locked)
  return useHandIn({
    single: true,
    async send(details: Fields, signal) {
      if (obstacle()) throw new RequestError(obstacle())
      return applyWithdrawal(details, { ...QUIET, signal }).catch(tellRefusal)
    },
    // The server takes one at a time, and doesn't say for which account: one from another phone mustn't pass for this one.
    before: isUnderReview,
    arrived: async (_, wasUnderReview) => (wasUnderReview === false ? isUnderReview() : undefined),
    done: () => later(0, () => replace('pages/shoping/withdrawalsResult/WithdrawalsResult')),
    untilGone: true,
  })
}
