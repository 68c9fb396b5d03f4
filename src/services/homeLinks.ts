/** Opens what the user taps on the home tab: banners, entries of the menu, and pop-up pictures. */

import { parseRoute, push } from '@/navigation'
import { toast } from '@/platform/feedback'
import { requireLogin, requirePhone } from '@/store/gate'
import { requiresLogin } from './guestPages'
import { followLink } from './links'
import { appendTrainingEntryScene, markTrainingEntrySceneForTarget, type EntryScene } from './trainingEntry'

/**
 * Call this before an entry is opened that may lead to a training. Orders for trainings say through which part of the
 * home tab (the `scene`) the user came. So this stores the scene, and returns the entry with the scene in its links.
 * Entries that lead elsewhere are returned as they are.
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
  if (requiresLogin(link)) {
    const hasLoginAndPhone = requireLogin() && requirePhone()
    if (!hasLoginAndPhone) return
  }
  if (link.includes('appletLive')) toast('请在微信小程序中观看直播')
  else if (/wxLive|live\/Live/.test(link)) await push('pages/home/wxLive/WxLive', parseRoute(link).query)
  else await followLink(link)
}
