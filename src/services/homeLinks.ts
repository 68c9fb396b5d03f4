import { parseRoute, push } from '@/navigation'
import { toast } from '@/platform/feedback'
import { requireLogin, requirePhone } from '@/store/gate'
import { lacksPhoneStrictly } from '@/store/session'
import { requiresLogin } from './guestPages'
import { goLinkUrl } from './links'
import { appendTrainingEntryScene, markTrainingEntrySceneForTarget, type EntryScene } from './trainingEntry'

/** What the banners, the menu and the pop-up pictures of the home tab do alike when they are tapped. */

/**
 * Returns the tapped entry with `scene` in its links, and remembers the scene for a later order. Does nothing to entries that
 * don't lead to a training.
 */
export function addEntryScene<T extends { url: string; miniProgramPagePath?: string }>(scene: EntryScene, entry: T): T {
  markTrainingEntrySceneForTarget(entry, scene)
  const { url, miniProgramPagePath } = entry
  return {
    ...entry,
    url: appendTrainingEntryScene(url, scene),
    miniProgramPagePath: miniProgramPagePath && appendTrainingEntryScene(miniProgramPagePath, scene),
  }
}

/** Opens a link. Live rooms and web pages need a login with a bound phone number. */
export async function openHomeLink(link: string): Promise<void> {
  if (requiresLogin(link) && !(requireLogin() && requirePhone(lacksPhoneStrictly))) return
  if (link.includes('appletLive')) toast('请在微信小程序中观看直播')
  else if (/wxLive|live\/Live/.test(link)) await push('pages/home/wxLive/WxLive', parseRoute(link).query)
  else await goLinkUrl(link)
}
