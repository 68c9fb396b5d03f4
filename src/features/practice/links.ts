import { push } from '@/navigation'
import { followLink } from '@/services/links'

/** For example `/pages/home/live/Live?id=1`. The group is the query, with its question mark. */
const LIVE_PAGE = /pages\/home\/(?:live\/Live|wxLive\/WxLive)(\?.*)?$/

/**
 * Opens a link from a practical class. Its live broadcasts are only for its students, so they open without a share
 * button.
 */
export async function openClassLink(link: string): Promise<void> {
  const livePageMatch = LIVE_PAGE.exec(link)
  if (!livePageMatch) return followLink(link)
  const [, query = ''] = livePageMatch
  await push(`pages/home/wxLive/WxLive${query}`, { hideShare: 'hide' })
}
