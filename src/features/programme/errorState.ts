import type { RequestError } from '@/apis/http'
import { requiresNewLogin } from '@/store/loginPage'
import { isLoggedIn } from '@/store/session'
import { AUTH_REQUIRED, getErrorCode, PERIOD_ACCESS_CODES } from './errors'
import type { PageStateName } from './kit/states'

/** If a text is missing, `PageState` shows the default text of the state. */
export interface StateTexts {
  title?: string
  description?: string
}

/** What a page shows in place of its content after an error. */
export interface ErrorState extends StateTexts {
  state: PageStateName
}

export interface ErrorStateOptions {
  /** Shown while nobody is logged in. */
  loggedOut?: StateTexts
  /** Shown if the server doesn't accept the login any more. By default, the page then shows `loggedOut`. */
  loginExpired?: StateTexts
  /** Shown if the server rejects the request with one of `codes`. By default, these are `PERIOD_ACCESS_CODES`. */
  forbidden?: StateTexts & { codes?: string[] }
  /** Shown after all other errors. */
  failed?: StateTexts
  /**
   * Describes the errors that only this page knows, and wins over the other options. Returns `undefined` for all other
   * errors.
   */
  describeError?(code: string, error: RequestError): ErrorState | undefined
}

export function toErrorState(error: RequestError, options: ErrorStateOptions): ErrorState {
  if (!isLoggedIn()) return { state: 'unauthenticated', ...options.loggedOut }
  const code = getErrorCode(error)
  const ownState = options.describeError?.(code, error)
  if (ownState) return ownState

  const hasLoginExpired = code === AUTH_REQUIRED || requiresNewLogin(error)
  if (hasLoginExpired) return { state: 'unauthenticated', ...(options.loginExpired ?? options.loggedOut) }
  const { codes: forbiddenCodes = PERIOD_ACCESS_CODES, ...forbiddenTexts } = options.forbidden ?? {}
  if (forbiddenCodes.includes(code)) return { state: 'forbidden', ...forbiddenTexts }
  return { state: 'error', ...options.failed }
}
