import { requireData } from '@/apis/http'
import { getShareSetting } from '@/apis/share'
import { reportShare } from '@/apis/videos'
import { config } from '@/config'
import { buildLink, topPage, type Params } from '@/navigation'
import { shareTo } from '@/platform/share'
import { VIDEO_TAB } from '@/services/shortVideos'
import { requireWechat } from '@/services/share'
import { toLinkCard } from '@/services/share/message'
import type { Video } from './video'

/** The page that the link to a shared video opens. `shareVideo` adds the video's id to the query. */
export interface LinkTarget {
  path: string
  query?: Params
}
export const LINK_TO_VIDEO_TAB: LinkTarget = { path: VIDEO_TAB }

/** The server's code for its default share settings. */
const DEFAULT_SHARE_SETTINGS = 1

/**
 * Shares a video in a WeChat chat, unless the user leaves the page before WeChat opens. With `isCounted: false`, the
 * video's share count stays the same.
 */
export async function shareVideo(video: Video, { path, query }: LinkTarget, { isCounted = true } = {}) {
  const page = topPage.value
  if (!(await requireWechat())) return
  // The settings also contain the id of the current user.
  const setting = requireData(await getShareSetting({ type: DEFAULT_SHARE_SETTINGS }))
  const hasUserLeft = topPage.value !== page
  if (hasUserLeft) return

  // Whoever opens the link becomes a follower of the user who has shared it (`promoteId`).
  const link = buildLink(path, { vId: video.id, ...query, promoteId: setting.userId })
  const subject = {
    path: config.url + link,
    title: video.shareTitle,
    content: video.shareContent,
    logo: video.shareLogo,
  }
  // Counted before WeChat opens, because the app learns no result if the user stays in WeChat.
  if (isCounted) reportShare({ videoId: video.id }).catch(() => undefined)
  // Not awaited, because the result may never come. An error mostly means that the user has canceled.
  shareTo('chat', toLinkCard(subject, setting)).catch(() => undefined)
}
