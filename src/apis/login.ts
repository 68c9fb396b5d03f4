/** Endpoints for logging in, and for binding a phone number or a WeChat account. */

import { endpoint } from './endpoint'
import type { LoginResult, PhoneBindingResult, PhoneLogin } from './records/account'

export const sendCodeH5App = endpoint('/vlmr/study/v1.0/loginSendVerifyCode')
export const newBindTel = endpoint<PhoneBindingResult>('/vlmr/study/4.0.200/bindTel')
export const telLogin = endpoint<LoginResult>('/common/v1.0/telLogin')
export const telLoginApp = endpoint<PhoneLogin>('/common/v1.0/telLoginApp')
export const appletLogin = endpoint<LoginResult>('/appletLogin')
export const wxLoginApp = endpoint<LoginResult>('/wxLoginApp')
// A token for one of the platform's websites, so that the user needn't log in there as well
export const exchangeToken = endpoint<{ token?: string }>('/exchangeToken')
export const exchangeH5Token = endpoint<{ token?: string }>('/exchangeH5Token')
export const appBindWx = endpoint<LoginResult>('/bindWx')
