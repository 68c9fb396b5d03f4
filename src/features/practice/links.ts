import { push } from '@/navigation'
import { goLinkUrl } from '@/services/links'

/** Matches links to a live broadcast, and captures their query. */
const LIVE_PAGE = /pages\/home\/(?:live\/Live|wxLive\/WxLive)(\?.*)?$/

/** Opens a link from a class. Live broadcasts of a class are only for its students, so they open without a share button. */
export async function openClassLink(link: string): Promise<void> {
  const match = LIVE_PAGE.exec(link)
  if (!match) return goLinkUrl(link)
  const [, query = ''] = match
  await push(`pages/home/wxLive/WxLive${query}`, { hideShare: 'hide' })
}
