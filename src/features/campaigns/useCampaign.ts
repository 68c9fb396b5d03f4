import { watch } from 'vue'
import type { Endpoint } from '@/apis/endpoint'
import { isRejection, requireData } from '@/apis/http'
import type { DrawCampaign } from '@/apis/records/campaigns'
import { useCountdown, usePageTimeout, useRunWhenOnTop, useRequest, type RequestState } from '@/composables'
import { onReturn, replace, setTitle, switchTab, usePage } from '@/navigation'
import { clearCurrentCampaign, setCurrentCampaign } from '@/services/campaign'
import { MESSAGE_READING_MS } from '@/platform/feedback'
import { useShare } from '@/services/share'
import type { DrawKind } from './drawKinds'

/**
 * The page of a campaign with a draw. Opening the page makes this the current campaign, to which the app reports
 * finished tasks. `onLoaded` runs whenever the campaign is loaded.
 */
export function useCampaign<T extends DrawCampaign>(
  kind: DrawKind,
  loadCampaign: Endpoint<T>,
  onLoaded: (campaign: T) => void,
) {
  const page = usePage()
  const runWhenOnTop = useRunWhenOnTop()
  const { activityId = '' } = page.query
  if (activityId) setCurrentCampaign(activityId)

  const campaignRequest = useRequest(
    async () => {
      const campaign = requireData(await loadCampaign({ activityId }))
      return { ...campaign, receivedAt: Date.now() }
    },
    { reloadAtMidnight: kind.hasDailyTasks },
  )
  onReturn(campaignRequest.reload)
  useLeaveWhenRejected(campaignRequest, MESSAGE_READING_MS)
  watch(campaignRequest.data, (campaign) => {
    if (!campaign) return
    setTitle(campaign.title ?? '', page)
    onLoaded(campaign)
  })
  // The new page loads everything again. If another page covers this one, that waits until the user returns.
  const reopenPage = () => runWhenOnTop(() => replace(kind.path, { activityId }))
  const { secondsLeft: secondsToDraw } = useCountdown(
    () => getEventTime(campaignRequest.data.value, ({ lotteryTime }) => lotteryTime),
    reopenPage,
  )

  return { activityId, campaignRequest, reopenPage, secondsToDraw, share: useCampaignShare(kind, activityId) }
}

/**
 * Returns the time of an event such as the draw, or `undefined` if the event is over. The server only sends how many
 * milliseconds were left when it sent the campaign.
 */
export function getEventTime<T extends { receivedAt: number }>(
  campaign: T | undefined,
  getMsLeft: (campaign: T) => number | undefined,
): number | undefined {
  if (!campaign) return undefined
  const msLeft = getMsLeft(campaign) ?? 0
  return msLeft > 0 ? campaign.receivedAt + msLeft : undefined
}

export const useCampaignShare = (kind: DrawKind, activityId: string) =>
  useShare({ path: `${kind.path}?activityId=${encodeURIComponent(activityId)}` }, { type: kind.shareType })

/**
 * Watches a request for a campaign. If the server rejects it, the campaign has ended, and the home tab opens after
 * `delayMs`. After a network error, the page stays open.
 */
export function useLeaveWhenRejected({ error }: RequestState<unknown>, delayMs: number) {
  const runLater = usePageTimeout()
  watch(error, (newError) => {
    if (!isRejection(newError)) return
    clearCurrentCampaign()
    runLater(delayMs, () => switchTab('pages/index/Index'))
  })
}
