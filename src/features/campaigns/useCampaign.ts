import { watch } from 'vue'
import type { Endpoint } from '@/apis/endpoint'
import { isRefusal, required } from '@/apis/http'
import type { DrawCampaign } from '@/apis/records/campaigns'
import { useCountdown, useLater, useRecord, type RecordState } from '@/habits'
import { onReturn, replace, setTitle, switchTab, usePage } from '@/navigation'
import { endCampaign, startCampaign } from '@/services/campaign'
import { useShare } from '@/services/share'
import type { DrawKind } from './kinds'

/** A campaign that the server refuses is over for this phone. A lost network says nothing about it. */
export function leaveWhenRefused({ failure }: RecordState<unknown>, afterMs: number) {
  const later = useLater()
  watch(failure, (error) => {
    if (!isRefusal(error)) return
    endCampaign()
    later(afterMs, () => switchTab('pages/index/Index'))
  })
}

export function useCampaignShare(kind: DrawKind, activityId: string) {
  return useShare({ path: `${kind.page}?activityId=${encodeURIComponent(activityId)}` }, { type: kind.shareType })
}

/** The page of a campaign with a draw: it becomes the current one, and is read again on every return. */
export function useCampaign<T extends DrawCampaign>(kind: DrawKind, detail: Endpoint<T>, loaded: (one: T) => void) {
  const page = usePage()
  const later = useLater()
  const { activityId = '' } = page.query
  if (activityId) startCampaign(activityId)

  // The times left in an answer count from its arrival.
  const record = useRecord(async () => ({ ...required(await detail({ activityId })), arrived: Date.now() }), {
    daily: kind.daily,
  })
  onReturn(record.reload)
  leaveWhenRefused(record, 1500)
  watch(record.data, (campaign) => {
    if (!campaign) return
    setTitle(campaign.title ?? '', page)
    loaded(campaign)
  })

  /** The moment at which a time left of the answer runs out; none when it has already. */
  function momentOf(timeLeft: (campaign: T) => number | undefined) {
    const campaign = record.data.value
    const ms = (campaign && timeLeft(campaign)) ?? 0
    return campaign && ms > 0 ? campaign.arrived + ms : undefined
  }

  const reopen = () => later(0, () => replace(kind.page, { activityId }))
  const untilDraw = useCountdown(() => momentOf((campaign) => campaign.lotteryTime), reopen)

  return { activityId, record, momentOf, reopen, untilDraw: untilDraw.left, share: useCampaignShare(kind, activityId) }
}
