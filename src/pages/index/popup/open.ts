import { parseRoute, push } from '@/navigation'
import { toast } from '@/platform/feedback'
import { goLinkUrl, openQuickLink } from '@/services/links'
import { appendTrainingEntryScene, markTrainingEntrySceneForTarget } from '@/services/trainingEntry'
import { passLogin, passPhone } from '@/store/gate'
import { lacksPhoneStrictly } from '@/store/session'
import type { PopupPicture } from './choose'

const SCENE = 'popup'
const MINI_PROGRAM = { jump: 2, link: 3 }
const MEMBERS_ONLY = /webView|appletLive|wxLive|live\/Live/

/** Whether a tap on the picture leads anywhere. */
export const leadsOn = ({ jumpType, jumpUrl }: PopupPicture) => jumpType === MINI_PROGRAM.jump || Boolean(jumpUrl)

export async function openPopupLink(popup: PopupPicture): Promise<void> {
  const target = appendTrainingEntryScene(popup.jumpUrl ?? '', SCENE)
  markTrainingEntrySceneForTarget(popup, SCENE)
  if (popup.jumpType === MINI_PROGRAM.jump) {
    const { miniProgramAppId, miniProgramOriginalId, miniProgramEnvVersion, miniProgramPagePath = '' } = popup
    return openQuickLink({ type: MINI_PROGRAM.link, url: target, miniProgramAppId, miniProgramOriginalId, miniProgramEnvVersion, miniProgramPagePath: appendTrainingEntryScene(miniProgramPagePath, SCENE) })
  }
  if (MEMBERS_ONLY.test(target) && !(passLogin() && passPhone(lacksPhoneStrictly))) return
  if (target.includes('appletLive')) toast('请在微信小程序中观看直播')
  else if (/wxLive|live\/Live/.test(target)) await push('pages/home/wxLive/WxLive', parseRoute(target).query)
  else await goLinkUrl(target)
}
