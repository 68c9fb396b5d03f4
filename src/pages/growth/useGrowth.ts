import { getIntegralSumGroupBySource } from '@/apis/account'
import { growUpIndex } from '@/apis/growth'
import { required } from '@/apis/http'
import type { IntegralSumBySource } from '@/apis/records/credits'
import type { GrowUpIndex } from '@/apis/records/selfCheck'
import { config } from '@/config'
import { useRecord, type RecordState } from '@/habits'
import { onReturn } from '@/navigation'
import { isIos } from '@/platform/system'
import { updated } from './dashboard'

/** One or the other: the version that the store is examining shows the credits in place of the dashboard. */
interface Growth {
  index?: GrowUpIndex
  credits?: IntegralSumBySource
}

export function useGrowth() {
  const growth: RecordState<Growth> = useRecord(async () => {
    const answer = required(await growUpIndex())
    const isExamineVersion = isIos() && answer.version === config.unifiedVersion
    if (isExamineVersion) return { credits: required(await getIntegralSumGroupBySource()) }
    return { index: updated(growth.data.value?.index ?? {}, answer) }
  })
  onReturn(growth.reload)
  return growth
}
