import { shallowRef } from 'vue'
import { getSelectionActivityShare } from '@/apis/campaigns'
import { toRecord, toShareSubject } from '@/components/web/messages'
import { useRequest } from '@/composables'
import { usePage } from '@/navigation'
import { useShare, type ShareSubject } from '@/services/share'
import type { parseWebLink } from './webLink'

/** Shares the link to a web page, unless the web page has told the app with `setShareData` to share something else. */
export function useWebShare({ id, kind, sharePath }: ReturnType<typeof parseWebLink>) {
  const { type } = usePage().query
  const isCampaign = kind !== 'live'
  const campaignRequest = useRequest(() => getSelectionActivityShare({ activityId: id, type }), {
    immediate: isCampaign,
  })

  const subjectFromWebPage = shallowRef<ShareSubject>()
  function setShareData(shareData: unknown) {
    const shareRecord = toRecord(shareData)
    if (shareRecord) subjectFromWebPage.value = toShareSubject(shareRecord)
  }

  function getShareSubject(): ShareSubject {
    if (subjectFromWebPage.value) return subjectFromWebPage.value
    const { shareName, shareContent, shareImg } = campaignRequest.data.value ?? {}
    return { path: sharePath, title: shareName, content: shareContent, logo: shareImg }
  }
  // Campaigns are shared with a WeChat chat immediately. For live lessons, the user first chooses where to share them.
  const share = useShare(getShareSubject, { directTile: isCampaign ? 'chat' : undefined })

  return { share, setShareData }
}
