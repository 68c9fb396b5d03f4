import { getShareSetting } from '@/apis/share'
import { required } from '@/apis/http'
import { videoShare } from '@/apis/study'
import { config } from '@/config'
import { routeText, queryOf, type Params } from '@/navigation'
import { shareTo } from '@/platform/share'
import { VIDEO_TAB } from '@/services/content'
import { passWechat } from '@/services/share'
import { cardOf } from '@/services/share/message'
import type { Video } from './video'

/** The feed that a shared video's link opens. */
export interface Home {
  path: string
  query?: Params
}
export const THE_TAB: Home = { path: VIDEO_TAB }

const GENERAL_SETTINGS = 1

/** Sends a video to a WeChat chat. Its link names the sharer, but carries no `isShare`. */
export async function shareVideo(video: Video, { path, query }: Home, { counted = true } = {}) {
  if (!(await passWechat())) return
  const settings = required(await getShareSetting({ type: GENERAL_SETTINGS }))
  const link = routeText({ path, query: queryOf({ vId: video.id, ...query, promoteId: settings.userId }) })
  const subject = {
    path: config.url + link,
    title: video.shareTitle,
    content: video.shareContent,
    logo: video.shareLogo,
  }
  if (counted) videoShare({ videoId: video.id }).catch(() => undefined)
  // Not waited for: whoever stays in WeChat leaves it without an answer, and a cancelled share needs no words.
  shareTo('chat', cardOf(subject, settings)).catch(() => undefined)
}
