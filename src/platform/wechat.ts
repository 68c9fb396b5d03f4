/** Logging in with WeChat. The user confirms it in WeChat. */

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
    oauthProviders(): string[]
    wechatLogin(): void
    wechatProfile(): WechatProfile
  }
}

/** Returns the names of the services with which the phone can log in. WeChat is "weixin". */
export async function getOauthProviders(): Promise<string[]> {
  if (isPackagedApp()) return callNative('oauthProviders')
  return (await isInstalled('wechat')) ? ['weixin'] : []
}

/** Rejects when the user declines. Stays pending if the user returns without an answer, so use `resultOrFallback`. */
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

/** Call this after `logInWithWechat`. */
export const getWechatProfile = async (): Promise<WechatProfile> =>
  isPackagedApp() ? callNative('wechatProfile') : MOCK_PROFILE

const MOCK_PROFILE: WechatProfile = {
  openId: 'wx-open-1001',
  unionId: 'wx-union-1001',
  avatarUrl: '/static/avatar/7.png',
  nickName: '微信用户小鹿',
}
