import { bridge } from './bridge'
import { isInstalled } from './runtime'
import { askStandIn } from './standIn'

/** Logging in with WeChat: the member agrees in WeChat's own window. */

interface WechatProfile {
  openId: string
  unionId: string
  avatarUrl: string
  nickName: string
}

declare module './bridge' {
  interface BridgeCalls {
    oauthProviders: { answer: string[] }
    wechatLogin: object
    wechatProfile: { answer: WechatProfile }
  }
}

export const oauthProviders = async (): Promise<string[]> =>
  bridge() ? bridge()!.call('oauthProviders', undefined) : (await isInstalled('wechat')) ? ['weixin'] : []

/** Fails when the member refuses. */
export async function wechatLogin(): Promise<void> {
  if (bridge()) return bridge()!.call('wechatLogin', undefined)
  const agreed = await askStandIn({
    title: '微信登录',
    text: 'Velmora 申请使用你的微信头像、昵称',
    confirm: '同意授权',
    cancel: '拒绝',
    maySwitch: true,
  })
  if (!agreed) throw new Error('refused')
}

/** The browser's stand-in always is the same friendly person. */
export const wechatProfile = async (): Promise<WechatProfile> =>
  bridge()
    ? bridge()!.call('wechatProfile', undefined)
    : { openId: 'wx-open-1001', unionId: 'wx-union-1001', avatarUrl: '/static/avatar/7.png', nickName: '微信用户小鹿' }
