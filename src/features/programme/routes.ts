/**
 * How the pages of the class programme open each other and the login page. The routes of lessons and homework are in
 * `contentRoutes.ts`.
 */

import type { RequestError } from '@/apis/http'
import type { ZarvicRecordType } from '@/apis/records/programme'
import { back, buildLink, replace, switchTab, type Params } from '@/navigation'
import { openLogin } from '@/store/loginPage'
import { AUTH_REQUIRED, getProgrammeErrorCode } from './errors'
import { parseId } from './values'

/** `page` is the path below `pages/zarvic`, such as `class/Index`. */
export const getZarvicRoute = (page: string, params: Params) => buildLink(`pages/zarvic/${page}`, params)

/** `studentId` is the author of the record, who may be a classmate. */
export const getRecordRoute = (record: {
  activityId: number
  studentId: number
  recordId: number
  recordType: ZarvicRecordType
}) => getZarvicRoute('record/Index', record)

export type TabKey = 'learning' | 'course' | 'class' | 'mine'

/** Returns `null` if `activityId`, which comes from a link or from the server, isn't a valid id. */
export function resolveZarvicTabRoute(tab: TabKey, activityId: unknown): string | null {
  const validActivityId = parseId(activityId)
  if (!validActivityId) return null
  // The tabs "学习" and "课程" are on the same page.
  if (tab === 'learning' || tab === 'course') {
    return getZarvicRoute('home/Index', { activityId: validActivityId, tab })
  }
  return getZarvicRoute(tab === 'class' ? 'class/Index' : 'my/Index', { activityId: validActivityId })
}

/** Replaces the current tab with another one, so that the back key always leaves the class programme. */
export function openZarvicTab(tab: TabKey, activityId: unknown) {
  const route = resolveZarvicTabRoute(tab, activityId)
  if (route) void replace(route)
}

/**
 * Goes back one page. If there is no page below, opens `fallbackRoute` in place of the current page, or else the app's
 * home tab.
 */
export async function backFromZarvic(fallbackRoute?: string | null): Promise<void> {
  const { ok: wentBack } = await back()
  if (wentBack) return
  await (fallbackRoute ? replace(fallbackRoute) : switchTab('pages/index/Index'))
}

/**
 * Opens the login page if the server has rejected a request because nobody is logged in. The rest of the app doesn't
 * know the programme's code for this, so the pages have to call this function themselves. Returns whether a login was
 * required.
 */
export function openLoginIfRequired(error: RequestError): boolean {
  if (getProgrammeErrorCode(error) !== AUTH_REQUIRED) return false
  error.reason = 'redirected' // Callers further up then show no message of their own.
  void openLogin()
  return true
}
