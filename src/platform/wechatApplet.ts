import { bridge } from './bridge'
import { addPhoneTools, askStandIn } from './standIn'
import { runtimeStorage } from './storage'
import { wechatProfile } from './wechat'

/** Logging in as a mini program does: a one-time code, and user data that only the server can read. */

interface SealedUser {
  encryptedData: string
  iv: string
}
interface SealedProfile extends SealedUser {
  nickName: string
  avatarUrl: string
}

declare module './bridge' {
  interface BridgeCalls {
    wechatHasUserProfile: { answer: boolean }
    wechatLoginCode: { answer: string }
    /** Sends what the data is wanted for. */
    wechatUserProfile: { send: string; answer: SealedProfile }
    wechatUserInfo: { answer: SealedUser }
  }
}
declare module './standIn' {
  interface PhoneTools {
    oldWechat?(old: boolean): void
  }
}

const OLD = 'oldWechat'
addPhoneTools({ oldWechat: (old) => void runtimeStorage.set(OLD, old) })

async function standInConsent(purpose: string): Promise<SealedProfile> {
  if (!(await askStandIn({ title: '微信授权', text: purpose, confirm: '允许', cancel: '拒绝' })))
    throw new Error('refused')
  const { openId, unionId, nickName, avatarUrl } = await wechatProfile()
  return { nickName, avatarUrl, encryptedData: btoa(JSON.stringify({ openId, unionId })), iv: 'stand-in' }
}

/** Older versions of WeChat only have `wechatUserInfo`. */
export const hasUserProfile = async (): Promise<boolean> =>
  bridge()?.call('wechatHasUserProfile', undefined) ?? !runtimeStorage.get(OLD)

export const wechatLoginCode = async (): Promise<string> =>
  bridge()?.call('wechatLoginCode', undefined) ?? `code-${Date.now()}`

/** Both fail when the member refuses. */
export const wechatUserProfile = (purpose: string): Promise<SealedProfile> =>
  bridge()?.call('wechatUserProfile', purpose) ?? standInConsent(purpose)
export const wechatUserInfo = (): Promise<SealedUser> =>
  bridge()?.call('wechatUserInfo', undefined) ?? standInConsent('获取你的公开信息')
