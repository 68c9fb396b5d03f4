import { required } from '@/apis/http'
import type { LoginResult } from '@/apis/records/account'
import { toast } from '@/platform/feedback'
import { appVersion } from '@/platform/runtime'
import { systemInfo } from '@/platform/system'
import { startSession } from '@/store/session'
import { makeWayFor } from './nextMember'

/** What every login tells of the phone. */
export async function phoneFields() {
  const [{ name }, { model }] = await Promise.all([appVersion(), systemInfo()])
  return { version: name, device: model }
}

/** Throws for an answer without a token: that is no login, and must not end the one before. */
export function takeLogin(answer: LoginResult) {
  required(answer?.token || undefined)
  makeWayFor(answer.userinfo?.userId)
  if (!startSession(answer)) toast('手机存储空间不足，下次打开时需要重新登录', 2500)
}

let waitingRoute: string | undefined

/** A page that gives way to the phone login names where to go on after it. */
export function resumeAfterLogin(route: string) {
  waitingRoute = route
}

/** The login page takes the route as it opens, so a login that is given up leaves nothing for a later one. */
export function takeWaitingRoute() {
  const route = waitingRoute
  waitingRoute = undefined
  return route
}
