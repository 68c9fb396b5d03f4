import type { SalesRewardRow } from '@/apis/records/wallet'
import { push } from '@/navigation'
import { isRecord, parseJson } from '@/utils/json'

/** What a list of rewards passes to the page that shows one of them. */
interface RewardEntrySummary extends Pick<
  SalesRewardRow,
  'headimgurl' | 'nickname' | 'money' | 'dealprice' | 'orderCode'
> {
  payType?: number
  /** The filter that was chosen on the income page. */
  currentId?: string | number
}

export const openRewardEntry = (data: RewardEntrySummary) => push('pages/grow/shareDetails/ShareDetails', { data })

/** Reads the `data` of that page's query. Returns nothing if it is missing or unusable. */
export function parseRewardEntry(text = ''): RewardEntrySummary | undefined {
  const entry = parseJson(text)
  return isRecord(entry) ? entry : undefined
}
