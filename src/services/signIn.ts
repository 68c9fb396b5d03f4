import { required } from '@/apis/http'
import type { LoginResult } from '@/apis/records/account'
import { toast } from '@/platform/feedback'
import { appVersion } from '@/platform/runtime'
import { systemInfo } from '@/platform/system'
import { startSession } from '@/store/session'
import { saveMemberCid } from './launch'
import { openLaunchLink } from './launchLink'
import { makeWayFor } from './nextMember'
import { bindToPromoter } from './promotion'
import { goOn } from './wayOut'

/** What every login tells of the phone. */
export async function phoneFields() {
  const [{ name }, { model }] = await Promise.all([appVersion(), systemInfo()])
  return { version: name, device: model }
}

/**
 * All that a login brings along, whichever page made it. Records and lists that failed without one load again by
 * themselves. Throws for an answer without a token: that is no login, and must not end the one before.
 * `samePerson`: a member goes on with another account of theirs.
 */
export function takeLogin(answer: LoginResult, { samePerson = false } = {}) {
  required(answer?.token || undefined)
  makeWayFor(answer.userinfo?.userId, samePerson) // unsent texts go to their owner
  if (!startSession(answer)) toast('手机存储空间不足，下次打开时需要重新登录', 2500)
  void saveMemberCid()
  bindToPromoter()
}

/** The way out of every login page: back to the page that asked, or home, and on to where a link wanted to lead. */
export async function leaveLogin() {
  await goOn()
  await openLaunchLink()
}
