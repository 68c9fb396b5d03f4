/**
 * Endpoints for logging in, and for adding a phone number or WeChat. The names are the platform's: see `endpoint.ts`.
 */

import { endpoint } from './endpoint'
import type { LoginResult, PhoneBindingResult, PhoneLogin } from './records/login'

/** Sends the user an SMS with a code. */
export const sendCodeH5App = endpoint('/vlmr/study/v1.0/loginSendVerifyCode', { isAnonymous: true })

// Logging in

/** Logs in with a phone number. */
export const telLoginApp = endpoint<PhoneLogin>('/common/v1.0/telLoginApp', { isAnonymous: true })
/** The same with other field names. The page for phone numbers uses it. */
export const telLogin = endpoint<LoginResult>('/common/v1.0/telLogin', { isAnonymous: true })
/** Logs in with WeChat. */
export const wxLoginApp = endpoint<LoginResult>('/wxLoginApp', { isAnonymous: true })
/** Logs in with WeChat, if the app runs as a mini program. */
export const appletLogin = endpoint<LoginResult>('/appletLogin', { isAnonymous: true })

// Adding to an account

/** Adds a phone number. */
export const newBindTel = endpoint<PhoneBindingResult>('/vlmr/study/4.0.200/bindTel')
/** Adds a WeChat account. */
export const appBindWx = endpoint<LoginResult>('/bindWx')

// A token for one of the platform's websites, so that the user needn't log in there as well

export const exchangeToken = endpoint<{ token?: string }>('/exchangeToken')
export const exchangeH5Token = endpoint<{ token?: string }>('/exchangeH5Token')
