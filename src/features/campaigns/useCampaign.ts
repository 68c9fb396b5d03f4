import { watch } from 'vue'
import type { Endpoint } from '@/apis/endpoint'
import { isRejection, requireData } from '@/apis/http'
import type { DrawCampaign } from '@/apis/records/campaigns'
import { useCountdown, usePageTimeout, useRequest, type RequestState } from '@/composables'
import { onReturn, replace, setTitle, switchTab, usePage } from '@/navigation'
import { clearCurrentCampaign, setCurrentCampaign } from '@/services/campaign'
import { useShare } from '@/services/share'
import type { DrawKind } from './kinds'

/** The page of a campaign with a draw. From now on, the user's tasks are reported to this campaign. */
export function useCampaign<T extends DrawCampaign>(
  kind: DrawKind,
  loadCampaign: Endpoint<T>,
  onLoaded: (campaign: T) => void,
) {
  const page = usePage()
  const runLater = usePageTimeout()
  const { activityId = '' } = page.query
  if (activityId) setCurrentCampaign(activityId)

  const campaignRequest = useRequest(
    async () => {
      const campaign = requireData(await loadCampaign({ activityId }))
      // The campaign contains spans of time, such as the time until the draw. They start now.
      return { ...campaign, receivedAt: Date.now() }
    },
    { reloadAtMidnight: kind.hasDailyTasks },
  )
  onReturn(campaignRequest.reload)
  leaveRejectedCampaign(campaignRequest, 1500)
  watch(campaignRequest.data, (campaign) => {
    if (!campaign) return
    setTitle(campaign.title ?? '', page)
    onLoaded(campaign)
  })

  /** Converts a span in the campaign to the timestamp at which it ends. Returns `undefined` if it is over already. */
  function getEndOf(getMsLeft: (campaign: T) => number | undefined): number | undefined {
    const campaign = campaignRequest.data.value
    if (!campaign) return undefined
    const msLeft = getMsLeft(campaign) ?? 0
    return msLeft > 0 ? campaign.receivedAt + msLeft : undefined
  }

  const reopenPage = () => runLater(0, () => replace(kind.page, { activityId }))
  const { secondsLeft: secondsToDraw } = useCountdown(() => getEndOf((campaign) => campaign.lotteryTime), reopenPage)

  return {
    activityId,
    campaignRequest,
    getEndOf,
    reopenPage,
    secondsToDraw,
    share: useCampaignShare(kind, activityId),
  }
}

export function useCampaignShare(kind: DrawKind, activityId: string) {
  return useShare({ path: `${kind.page}?activityId=${encodeURIComponent(activityId)}` }, { type: kind.shareType })
}

/**
 * If the server rejects a request, the campaign has ended: the home tab opens. After a network error, the page stays open.
 */
export function leaveRejectedCampaign({ error }: RequestState<unknown>, delayMs: number) {
  const runLater = usePageTimeout()
  watch(error, (newError) => {
    if (!isRejection(newError)) return
    clearCurrentCampaign()
    runLater(delayMs, () => switchTab('pages/index/Index'))
  })
}
