import type { SalesRewardRow, WALLET_ENTRY_TYPE } from '@/apis/records/wallet'
import { push } from '@/navigation'
import type { CodeOf } from '@/utils/codes'
import { isRecord, parseJson } from '@/utils/json'

/**
 * What a list of rewards passes to the page that shows a single reward. The field names are those of the page's query.
 */
interface RewardEntrySummary extends Pick<
  SalesRewardRow,
  'headimgurl' | 'nickname' | 'money' | 'dealprice' | 'orderCode'
> {
  payType?: CodeOf<typeof WALLET_ENTRY_TYPE>
  /** The selected filter of the income page, one of `REWARD_STATE`. */
  currentId?: string | number
}

/** Opens the page of a reward. */
export const openRewardEntry = (summary: RewardEntrySummary) =>
  push('pages/grow/shareDetails/ShareDetails', { data: summary })

/**
 * Reads the JSON string that `openRewardEntry` puts into the query as `data`. Returns `undefined` if it is missing or
 * unusable.
 */
export function parseRewardEntry(json = ''): RewardEntrySummary | undefined {
  const summary = parseJson(json)
  return isRecord(summary) ? summary : undefined
}
