import { getIntegralSumGroupBySource } from '@/apis/account'
import { requireData } from '@/apis/http'
import type { IntegralSumBySource } from '@/apis/records/credits'
import type { SelfCheckDashboard } from '@/apis/records/selfCheckDashboard'
import { getDashboard } from '@/apis/selfCheck'
import { config } from '@/config'
import { useRequest, type RequestState } from '@/composables'
import { onReturn } from '@/navigation'
import { isIos } from '@/platform/system'
import { mergeDashboard } from './dashboard'

/** The page shows the dashboard or, while Apple is reviewing this version of the app, the user's credits. */
interface Growth {
  dashboard?: SelfCheckDashboard
  credits?: IntegralSumBySource
}

export function useGrowth() {
  const growth: RequestState<Growth> = useRequest(async () => {
    const response = requireData(await getDashboard())
    const isUnderReview = isIos() && response.version === config.unifiedVersion
    if (isUnderReview) return { credits: requireData(await getIntegralSumGroupBySource()) }
    const previousDashboard = growth.data.value?.dashboard ?? {}
    return { dashboard: mergeDashboard(previousDashboard, response) }
  })
  onReturn(growth.reload)
  return growth
}
