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
 * The state of a page that shows a campaign with a draw. While the user is on this page, its campaign is the current
 * one, to which the app reports finished tasks. `onLoaded` runs whenever the campaign is loaded.
 */
export function useCampaign<T extends DrawCampaign>(
  kind: DrawKind,
  loadCampaign: Endpoint<T>,
  onLoaded: (campaign: T) => void,
) {
  const page = usePage()
  const runWhenOnTop = useRunWhenOnTop()
  const { activityId = '' } = page.query
  const share = useCampaignShare(kind, activityId)

  function setAsCurrentCampaign() {
    if (activityId) setCurrentCampaign(activityId)
  }
  setAsCurrentCampaign()
  onReturn(setAsCurrentCampaign) // The user may have opened another campaign in the meantime.

  const campaignRequest = useRequest(
    async () => {
      const campaign = requireData(await loadCampaign({ activityId }))
      return { ...campaign, receivedAt: Date.now() }
    },
    { reloadAtMidnight: kind.hasDailyTasks },
  )
  onReturn(campaignRequest.reload)
  useLeaveWhenRejected(campaignRequest)
  watch(campaignRequest.data, (campaign) => {
    if (!campaign) return
    setTitle(campaign.title ?? '', page)
    onLoaded(campaign)
  })

  /**
   * Replaces the page with a new one, which begins at its top and loads everything again. If another page covers this
   * one, that happens as soon as the user returns.
   */
  const reopenPage = () => runWhenOnTop(() => replace(kind.path, { activityId }))
  const { secondsLeft: secondsToDraw } = useCountdown(() => {
    const campaign = campaignRequest.data.value
    return getEventTime(campaign?.receivedAt, campaign?.lotteryTime)
  }, reopenPage)

  return { activityId, campaignRequest, reopenPage, secondsToDraw, share }
}

/**
 * Returns the time of an event such as the draw, or `undefined` if it is over or the campaign isn't loaded yet. The
 * server only sends how many milliseconds were left when it sent the campaign.
 */
export function getEventTime(campaignReceivedAt = 0, msLeft = 0): number | undefined {
  return msLeft > 0 ? campaignReceivedAt + msLeft : undefined
}

export const useCampaignShare = (kind: DrawKind, activityId: string) =>
  useShare({ path: `${kind.path}?activityId=${encodeURIComponent(activityId)}` }, { type: kind.shareType })

/**
 * Watches a request for the current campaign. If the server rejects it, the campaign has ended: the app no longer
 * reports tasks to it, and opens the home tab after `delayMs`. After a network error, the page stays open.
 */
export function useLeaveWhenRejected({ error }: RequestState<unknown>, delayMs = MESSAGE_READING_MS) {
  const runLater = usePageTimeout()
  watch(error, (newError) => {
    if (!isRejection(newError)) return
    clearCurrentCampaign()
    runLater(delayMs, () => switchTab('pages/index/Index'))
  })
}
