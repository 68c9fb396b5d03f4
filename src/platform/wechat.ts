/** Logging in with WeChat, where the user has to confirm it. */

import { callNative, isPackagedApp } from './bridge'
import { confirmInMockApp } from './browser/mockApps'
import { isInstalled } from './otherApps'

interface WechatProfile {
  openId: string
  unionId: string
  avatarUrl: string
  nickName: string
}

declare module './bridge' {
  interface BridgeCalls {
    /** Returns the names of the services with which the phone can log in. WeChat is "weixin". */
    oauthProviders(): string[]
    wechatLogin(): void
    wechatProfile(): WechatProfile
  }
}

export async function canLogInWithWechat(): Promise<boolean> {
  if (!isPackagedApp()) return isInstalled('wechat')
  const providers = await callNative('oauthProviders')
  return providers.includes('weixin')
}

/**
 * Opens WeChat, and rejects when the user declines there. If the user returns without an answer, the promise stays
 * pending. So pass it to `resultOrFallback` in `returnWithoutResult.ts`, which then stops waiting.
 */
export async function logInWithWechat(): Promise<void> {
  if (isPackagedApp()) return callNative('wechatLogin')
  const isConfirmed = await confirmInMockApp({
    title: '微信登录',
    text: 'Velmora 申请使用你的微信头像、昵称',
    confirmText: '同意授权',
    cancelText: '拒绝',
    hasReturnButton: true,
  })
  if (!isConfirmed) throw new Error('The user declined to log in with WeChat.')
}

/** Returns the user's name, avatar and ids in WeChat. Call this after `logInWithWechat`. */
export const getWechatProfile = async (): Promise<WechatProfile> =>
  isPackagedApp() ? callNative('wechatProfile') : MOCK_PROFILE

const MOCK_PROFILE: WechatProfile = {
  openId: 'wx-open-1001',
  unionId: 'wx-union-1001',
  avatarUrl: '/static/avatar/7.png',
  nickName: '微信用户小鹿',
}
