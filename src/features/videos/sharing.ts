import { requireData } from '@/apis/http'
import { getShareSetting } from '@/apis/share'
import { videoShare } from '@/apis/videos'
import { config } from '@/config'
import { buildLink, type Params } from '@/navigation'
import { shareTo } from '@/platform/share'
import { VIDEO_TAB } from '@/services/shortVideos'
import { requireWechat } from '@/services/share'
import { toLinkCard } from '@/services/share/message'
import type { Video } from './video'

/** The page that the link of a shared video opens. */
export interface FeedRoute {
  path: string
  query?: Params
}
export const VIDEO_TAB_ROUTE: FeedRoute = { path: VIDEO_TAB }

/** The server's code for its default share settings. */
const DEFAULT_SHARE_SETTINGS = 1

/**
 * Shares a video in a WeChat chat. The link contains the id of the user who shares it, but unlike other shared links no
 * `isShare`. With `isCounted: false`, the server doesn't count the share.
 */
export async function shareVideo(video: Video, { path, query }: FeedRoute, { isCounted = true } = {}) {
  if (!(await requireWechat())) return
  const setting = requireData(await getShareSetting({ type: DEFAULT_SHARE_SETTINGS }))
  const link = buildLink(path, { vId: video.id, ...query, promoteId: setting.userId })
  const subject = {
    path: config.url + link,
    title: video.shareTitle,
    content: video.shareContent,
    logo: video.shareLogo,
  }
  if (isCounted) videoShare({ videoId: video.id }).catch(() => undefined)
  // Not awaited, because WeChat sends no result if the user stays there. An error is ignored, because it mostly means that the
  // user has canceled.
  shareTo('chat', toLinkCard(subject, setting)).catch(() => undefined)
}
