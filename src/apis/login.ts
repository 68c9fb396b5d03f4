import { POST, type Fields } from '@/apis/http'

export const sendCodeH5App = <T = unknown>(body?: Fields) => POST<T>('/vlmr/study/v1.0/loginSendVerifyCode', body)
export const newBindTel = <T = unknown>(body?: Fields) => POST<T>('/vlmr/study/4.0.200/bindTel', body)

export const telLogin = <T = unknown>(body?: Fields) => POST<T>('/common/v1.0/telLogin', body)
export const telLoginApp = <T = unknown>(body?: Fields) => POST<T>('/common/v1.0/telLoginApp', body)

export const wxLogin = <T = unknown>(body?: Fields) => POST<T>('/wxLogin', body)
export const appletLogin = <T = unknown>(body?: Fields) => POST<T>('/appletLogin', body)
export const wxLoginApp = <T = unknown>(body?: Fields) => POST<T>('/wxLoginApp', body)

export const exchangeToken = <T = unknown>(body?: Fields) => POST<T>('/exchangeToken', body)
export const exchangeH5Token = <T = unknown>(body?: Fields) => POST<T>('/exchangeH5Token', body)
export const appBindWx = <T = unknown>(body?: Fields) => POST<T>('/bindWx', body)
