import { confirmInMockApp } from './browser/mockApps'
import { callPhone, isPackagedApp } from './bridge'
import { isInstalled } from './otherApps'

/** Logging in with WeChat. The user confirms it in WeChat. */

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

const MOCK_PROFILE: WechatProfile = {
  openId: 'wx-open-1001',
  unionId: 'wx-union-1001',
  avatarUrl: '/static/avatar/7.png',
  nickName: '微信用户小鹿',
}

/** The apps with which the user can log in. WeChat is called "weixin". */
export async function getOauthProviders(): Promise<string[]> {
  if (isPackagedApp()) return callPhone('oauthProviders')
  return (await isInstalled('wechat')) ? ['weixin'] : []
}

/** Rejects when the user declines. */
export async function logInWithWechat(): Promise<void> {
  if (isPackagedApp()) return callPhone('wechatLogin')
  const isConfirmed = await confirmInMockApp({
    title: '微信登录',
    text: 'Velmora 申请使用你的微信头像、昵称',
    confirm: '同意授权',
    cancel: '拒绝',
    hasReturnButton: true,
  })
  if (!isConfirmed) throw new Error('The user declined to log in with WeChat.')
}

export const getWechatProfile = async (): Promise<WechatProfile> =>
  isPackagedApp() ? callPhone('wechatProfile') : MOCK_PROFILE
