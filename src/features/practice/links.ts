import { push } from '@/navigation'
import { goLinkUrl } from '@/services/links'

const BROADCAST = /pages\/home\/(?:live\/Live|wxLive\/WxLive)(\?.*)?$/

/** A class's broadcast is for its students: it opens without its share button. */
export function openClassLink(link: string) {
  const found = BROADCAST.exec(link)
  return found ? push(`pages/home/wxLive/WxLive${found[1] ?? ''}`, { hideShare: 'hide' }) : goLinkUrl(link)
}
