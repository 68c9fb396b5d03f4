import { WITHDRAWAL_STATUS, type WithdrawalRecord } from '@/apis/records/wallet'
import { rewardHistory } from '@/apis/wallet'
import { useNumberedList } from '@/components/ledger/useNumberedList'

export const useWithdrawalRecords = () =>
  useNumberedList({ load: (page) => rewardHistory(page), getRows: (response) => response.rewardHistory })

/** The tag that shows the status of a withdrawal. */
export function getStatusTag({ status }: WithdrawalRecord) {
  if (Number(status) === WITHDRAWAL_STATUS.PAID) return { text: '提现成功', tone: 'brand' } as const
  if (Number(status) === WITHDRAWAL_STATUS.FAILED) return { text: '提现失败', tone: 'danger' } as const
  return { text: '审核中', tone: 'gold' } as const
}
