import { parseRoute, push } from '@/navigation'
import { toast } from '@/platform/feedback'
import { passLogin, passPhone } from '@/store/gate'
import { lacksPhoneStrictly } from '@/store/session'
import { isForMembers } from './guestPages'
import { goLinkUrl } from './links'
import { appendTrainingEntryScene, markTrainingEntrySceneForTarget, type EntryScene } from './trainingEntry'

/** What the banners, the menu and the pop-up pictures of the home tab have in common. */

/** Where a tap leads, once it is known that it came from here. Only trainings want to know. */
export function comingFrom<T extends { url: string; miniProgramPagePath?: string }>(scene: EntryScene, entry: T): T {
  markTrainingEntrySceneForTarget(entry, scene)
  const { url, miniProgramPagePath: path } = entry
  return {
    ...entry,
    url: appendTrainingEntryScene(url, scene),
    miniProgramPagePath: path && appendTrainingEntryScene(path, scene),
  }
}

/** Live rooms and web pages are for members with a bound phone. */
export async function openHomeLink(link: string): Promise<void> {
  if (isForMembers(link) && !(passLogin() && passPhone(lacksPhoneStrictly))) return
  if (link.includes('appletLive')) toast('请在微信小程序中观看直播')
  else if (/wxLive|live\/Live/.test(link)) await push('pages/home/wxLive/WxLive', parseRoute(link).query)
  else await goLinkUrl(link)
}
