import { confirmInMockApp } from './browser/mockApps'
import { addPhoneCommands } from './browser/phoneCommands'
import { callPhone, isPackagedApp } from './bridge'
import { runtimeStorage } from './storage'
import { getWechatProfile } from './wechat'

/** Logging in to a WeChat mini program: with a one-time code, and user data that only the server can decrypt. */

interface EncryptedUser {
  encryptedData: string
  iv: string
}
interface EncryptedProfile extends EncryptedUser {
  nickName: string
  avatarUrl: string
}

declare module './bridge' {
  interface BridgeCalls {
    wechatHasUserProfile(): boolean
    wechatLoginCode(): string
    /** `purpose` tells the user what the data is needed for. */
    wechatUserProfile(purpose: string): EncryptedProfile
    wechatUserInfo(): EncryptedUser
  }
}

const MOCK_IS_OLD_KEY = 'oldWechat'

declare module './browser/phoneCommands' {
  interface PhoneCommands {
    /** Makes the mock WeChat an old version, without `requestWechatUserProfile`. */
    oldWechat?(isOld: boolean): void
  }
}
addPhoneCommands({ oldWechat: (isOld) => void runtimeStorage.set(MOCK_IS_OLD_KEY, isOld) })

/** Old versions of WeChat only support `requestWechatUserInfo`. */
export const supportsWechatUserProfile = async (): Promise<boolean> =>
  isPackagedApp() ? callPhone('wechatHasUserProfile') : !runtimeStorage.get(MOCK_IS_OLD_KEY)

export const getWechatLoginCode = async (): Promise<string> =>
  isPackagedApp() ? callPhone('wechatLoginCode') : `code-${Date.now()}`

/** Rejects when the user declines. */
export const requestWechatUserProfile = (purpose: string): Promise<EncryptedProfile> =>
  isPackagedApp() ? callPhone('wechatUserProfile', purpose) : requestMockProfile(purpose)

/** Rejects when the user declines. */
export const requestWechatUserInfo = (): Promise<EncryptedUser> =>
  isPackagedApp() ? callPhone('wechatUserInfo') : requestMockProfile('获取你的公开信息')

async function requestMockProfile(purpose: string): Promise<EncryptedProfile> {
  const isConfirmed = await confirmInMockApp({ title: '微信授权', text: purpose, confirm: '允许', cancel: '拒绝' })
  if (!isConfirmed) throw new Error('The user declined to share their WeChat profile.')
  const { openId, unionId, nickName, avatarUrl } = await getWechatProfile()
  return { nickName, avatarUrl, encryptedData: btoa(JSON.stringify({ openId, unionId })), iv: 'mock' }
}
