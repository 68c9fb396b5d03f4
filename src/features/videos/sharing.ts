import { requireData } from '@/apis/http'
import { getShareSetting } from '@/apis/share'
import { videoShare as reportShare } from '@/apis/videos'
import { config } from '@/config'
import { buildLink, type Params } from '@/navigation'
import { shareTo } from '@/platform/share'
import { VIDEO_TAB } from '@/services/shortVideos'
import { requireWechat } from '@/services/share'
import { toLinkCard } from '@/services/share/message'
import type { Video } from './video'

/** The page that the link of a shared video opens. The link adds the video's id to the query. */
export interface SharedPage {
  path: string
  query?: Params
}
export const SHARED_VIDEO_TAB: SharedPage = { path: VIDEO_TAB }

/** The server's code for its default share settings. */
const DEFAULT_SHARE_SETTINGS = 1

/**
 * Shares a video in a WeChat chat. Whoever opens the link is assigned to the user who has shared it (`promoteId`).
 * Other shared links also contain `isShare`, but those of short videos don't. Pass `isCounted: false` to leave the
 * share out of the video's share count.
 */
export async function shareVideo(video: Video, { path, query }: SharedPage, { isCounted = true } = {}) {
  if (!(await requireWechat())) return
  // The settings also contain the id of the current user.
  const setting = requireData(await getShareSetting({ type: DEFAULT_SHARE_SETTINGS }))
  const link = buildLink(path, { vId: video.id, ...query, promoteId: setting.userId })
  const subject = {
    path: config.url + link,
    title: video.shareTitle,
    content: video.shareContent,
    logo: video.shareLogo,
  }
  // Counted before WeChat opens, because WeChat sends no result if the user stays there.
  if (isCounted) reportShare({ videoId: video.id }).catch(() => undefined)
  // Not awaited for the same reason. An error mostly means that the user has canceled.
  shareTo('chat', toLinkCard(subject, setting)).catch(() => undefined)
}
