/**
 * How the pages of the class programme open each other and the login page. The routes of lessons and homework are in
 * `contentRoutes.ts`.
 */

import type { RequestError } from '@/apis/http'
import type { ZarvicRecordType } from '@/apis/records/programmeRecords'
import { back, buildLink, replace, switchTab, type Params } from '@/navigation'
import { openLogin } from '@/store/loginPage'
import { AUTH_REQUIRED, getProgrammeErrorCode } from './errors'
import { parseId } from './values'

/** `page` is the path below `pages/zarvic`, such as `class/Index`. */
export const getZarvicRoute = (page: string, params: Params) => buildLink(`pages/zarvic/${page}`, params)

/** Returns the route of a record's page. `studentId` is the author, who may be a classmate. */
export const getRecordRoute = (record: {
  activityId: number
  studentId: number
  recordId: number
  recordType: ZarvicRecordType
}) => getZarvicRoute('record/Index', record)

export type TabKey = 'learning' | 'course' | 'class' | 'mine'

/**
 * Returns the route of a tab, or `null` if `activityId`, which comes from a link or from the server, isn't a valid id.
 */
export function getTabRoute(tab: TabKey, activityId: unknown): string | null {
  const validActivityId = parseId(activityId)
  if (!validActivityId) return null
  if (tab === 'class') return getZarvicRoute('class/Index', { activityId: validActivityId })
  if (tab === 'mine') return getZarvicRoute('my/Index', { activityId: validActivityId })
  // The other two tabs are on the same page.
  return getZarvicRoute('home/Index', { activityId: validActivityId, tab })
}

/**
 * Replaces the current tab with another one, so that the back key always leaves the class programme. Does nothing if
 * `activityId` is invalid.
 */
export function openZarvicTab(tab: TabKey, activityId: unknown) {
  const route = getTabRoute(tab, activityId)
  if (route) void replace(route)
}

/**
 * Goes back one page. If there is none to go back to, opens `fallbackRoute` instead, or without one the app's home tab.
 */
export async function leaveProgrammePage(fallbackRoute?: string | null): Promise<void> {
  const { ok: wentBack } = await back()
  if (wentBack) return
  await (fallbackRoute ? replace(fallbackRoute) : switchTab('pages/index/Index'))
}

/**
 * Opens the login page if the server has rejected a request because nobody is logged in, and returns whether that was
 * the reason. It also marks the error as handled, so that no other code shows a message for it.
 *
 * The rest of the app doesn't know the programme's code for a missing login, so the pages have to call this themselves.
 */
export function openLoginIfRequired(error: RequestError): boolean {
  if (getProgrammeErrorCode(error) !== AUTH_REQUIRED) return false
  error.reason = 'redirected'
  void openLogin()
  return true
}

// The platform's names for these functions.
export { getTabRoute as resolveZarvicTabRoute, leaveProgrammePage as backFromZarvic }
