import type { RequestError } from '@/apis/http'
import type { ZarvicRecordType } from '@/apis/records/programme'
import { back, buildLink, replace, switchTab, type Params } from '@/navigation'
import { openLogin } from '@/store/loginPage'
import { AUTH_REQUIRED, getErrorCode } from './errors'
import { parseId } from './values'

/**
 * How the pages of the class programme open each other. The routes of lessons and homework are in `contentRoutes.ts`.
 */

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

/** Returns `null` if `periodId` isn't a valid id. */
export function resolveZarvicTabRoute(tab: TabKey, periodId: unknown): string | null {
  const activityId = parseId(periodId)
  if (!activityId) return null
  if (tab === 'learning' || tab === 'course') return getZarvicRoute('home/Index', { activityId, tab })
  return getZarvicRoute(tab === 'class' ? 'class/Index' : 'my/Index', { activityId })
}

/** Replaces the current tab with another one, so that the back key always leaves the class programme. */
export function openZarvicTab(tab: TabKey, periodId: unknown) {
  const route = resolveZarvicTabRoute(tab, periodId)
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
export function openLoginIfRequired(rejection: RequestError): boolean {
  if (getErrorCode(rejection) !== AUTH_REQUIRED) return false
  rejection.reason = 'redirected'
  void openLogin()
  return true
}
