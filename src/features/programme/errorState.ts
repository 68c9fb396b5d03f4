/** What the pages of the class programme show in place of their content after an error. */

import type { RequestError } from '@/apis/http'
import { requiresNewLogin } from '@/store/loginPage'
import { isLoggedIn } from '@/store/session'
import { AUTH_REQUIRED, getProgrammeErrorCode, NOT_A_PROGRAMME_PERIOD, PERIOD_ACCESS_DENIED_CODES } from './errors'
import type { PageStateName } from './kit/states'

/** If a text is missing, `PageState` shows the default text of the state. */
export interface StateTexts {
  title?: string
  description?: string
}

export interface ErrorState extends StateTexts {
  state: PageStateName
}

/**
 * What a page shows after which error. The first match counts, in this order: `loggedOut`, `describeError`,
 * `loginExpired`, `forbidden`, `failed`.
 */
export interface ErrorStateOptions {
  /** Shown while nobody is logged in. */
  loggedOut?: StateTexts
  /** Shown if the server doesn't accept the login any more. By default, the page then shows `loggedOut`. */
  loginExpired?: StateTexts
  /** Shown if the server rejects the request with one of `forbiddenCodes`. */
  forbidden?: StateTexts
  /** By default, these are `PERIOD_ACCESS_DENIED_CODES`. */
  forbiddenCodes?: string[]
  /** Shown after all other errors. */
  failed?: StateTexts
  /** Describes the errors that only this page knows, and returns `undefined` for all others. */
  describeError?(code: string, error: RequestError): ErrorState | undefined
}

export function toErrorState(error: RequestError, options: ErrorStateOptions): ErrorState {
  if (!isLoggedIn()) return { state: 'unauthenticated', ...options.loggedOut }
  const code = getProgrammeErrorCode(error)
  const pageSpecificState = options.describeError?.(code, error)
  if (pageSpecificState) return pageSpecificState

  const hasLoginExpired = code === AUTH_REQUIRED || requiresNewLogin(error)
  if (hasLoginExpired) return { state: 'unauthenticated', ...(options.loginExpired ?? options.loggedOut) }

  const { forbiddenCodes = PERIOD_ACCESS_DENIED_CODES } = options
  if (forbiddenCodes.includes(code)) return { state: 'forbidden', ...options.forbidden }
  return { state: 'error', ...options.failed }
}

/** Tells the user why the period can't be opened. Returns `undefined` if `code` has another meaning. */
export function explainDeniedPeriod(code: string): string | undefined {
  if (!PERIOD_ACCESS_DENIED_CODES.includes(code)) return undefined
  return code === NOT_A_PROGRAMME_PERIOD ? '当前期次不属于Zarvic' : '您暂时无法访问此期次'
}

/** Returns what a page shows if its period can't be opened. Pass the result to the option `describeError`. */
export function describePeriodError(code: string, title: string): ErrorState | undefined {
  const description = explainDeniedPeriod(code)
  return description ? { state: 'forbidden', title, description } : undefined
}
