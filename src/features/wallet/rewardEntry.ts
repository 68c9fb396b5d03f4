import type { SalesRewardRow } from '@/apis/records/wallet'
import { push } from '@/navigation'
import { isRecord, readJson } from '@/utils/json'

/** What a list hands to the page of one reward. */
interface RewardEntrySummary extends Pick<
  SalesRewardRow,
  'headimgurl' | 'nickname' | 'money' | 'dealprice' | 'orderCode'
> {
  payType?: number
  /** The income page's filter. */
  currentId?: string | number
}

export const openRewardEntry = (data: RewardEntrySummary) => push('pages/grow/shareDetails/ShareDetails', { data })

export function readRewardEntry(text = ''): RewardEntrySummary | undefined {
  const entry = readJson(text)
  return isRecord(entry) ? entry : undefined
}
