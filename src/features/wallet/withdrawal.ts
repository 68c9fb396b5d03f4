import { applyWithdrawal, ifCanWithdrawal } from '@/apis/growth'
import { isRefusal, type Fields } from '@/apis/http'
import { useAction, useLater } from '@/habits'
import { onReturn, push, replace } from '@/navigation'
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
  const later = useLater()
  return useAction(async (money: Withdrawable) => {
    const obstacle = obstacleTo(money)
    if (obstacle) return toast(obstacle)
    const answer = await ifCanWithdrawal({}, QUIET).catch(tellRefusal)
    if (allows(answer)) later(0, () => push('pages/profile/withdrawals/Withdrawals', { minimum: money.minimum }))
  })
}

/** Files an application; the result takes the page's place, at the latest when the member is back on it. */
export function useApplication() {
  const later = useLater()
  const showResult = () => later(0, () => replace('pages/shoping/withdrawalsResult/WithdrawalsResult'))
  let filed = false
  onReturn(() => filed && showResult())
  return useAction(
    async (application: Fields) => {
      await applyWithdrawal(application, QUIET).catch(tellRefusal)
      filed = true
      showResult()
    },
    { untilGone: true },
  )
}
