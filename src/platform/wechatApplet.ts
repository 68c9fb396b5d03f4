/**
 * Logging in while the app runs inside WeChat, as a mini program. WeChat returns a one-time code, and user data that
 * only the server can decrypt. The mini program has to provide the same bridge as the native app, so `isPackagedApp()`
 * is true there.
 */

import { callNative, isPackagedApp } from './bridge'
import { confirmInMockApp } from './browser/mockApps'
import { addPhoneCommands } from './browser/phoneCommands'
import { platformStorage } from './storage'
import { getWechatProfile } from './wechat'

interface EncryptedData {
  encryptedData: string
  /** The initialization vector for the decryption. */
  iv: string
}
interface WechatUserProfile extends EncryptedData {
  nickName: string
  avatarUrl: string
}

declare module './bridge' {
  interface BridgeCalls {
    /** Whether this version of WeChat offers `wechatUserProfile`. */
    wechatHasUserProfile(): boolean
    wechatLoginCode(): string
    /** `purpose` tells the user what the data is needed for. */
    wechatUserProfile(purpose: string): WechatUserProfile
    wechatUserInfo(): EncryptedData
  }
}

/**
 * Whether `requestWechatUserProfile` is available. Older versions of WeChat only have `requestWechatUserInfo`, which
 * returns neither a name nor an avatar.
 */
export const supportsWechatUserProfile = async (): Promise<boolean> =>
  isPackagedApp() ? callNative('wechatHasUserProfile') : !platformStorage.get(MOCK_OLD_WECHAT_KEY)

export const getWechatLoginCode = async (): Promise<string> =>
  isPackagedApp() ? callNative('wechatLoginCode') : createMockLoginCode()

/** Asks the user for their WeChat profile. Rejects when the user declines. */
export const requestWechatUserProfile = (purpose: string): Promise<WechatUserProfile> =>
  isPackagedApp() ? callNative('wechatUserProfile', purpose) : requestMockProfile(purpose)

/** Asks the user for the encrypted data of their WeChat account. Rejects when the user declines. */
export const requestWechatUserInfo = (): Promise<EncryptedData> =>
  isPackagedApp() ? callNative('wechatUserInfo') : requestMockUserInfo()

// The mock for browsers

const createMockLoginCode = () => `code-${Date.now()}`

async function requestMockUserInfo(): Promise<EncryptedData> {
  const { encryptedData, iv } = await requestMockProfile('获取你的公开信息')
  return { encryptedData, iv }
}

async function requestMockProfile(purpose: string): Promise<WechatUserProfile> {
  const isConfirmed = await confirmInMockApp({
    title: '微信授权',
    text: purpose,
    confirmText: '允许',
    cancelText: '拒绝',
  })
  if (!isConfirmed) throw new Error('The user declined to share their WeChat profile.')
  const { openId, unionId, nickName, avatarUrl } = await getWechatProfile() // In a browser, a mock as well.
  // The mock server only decodes the data, so it isn't encrypted.
  return { nickName, avatarUrl, encryptedData: btoa(JSON.stringify({ openId, unionId })), iv: 'mock' }
}

const MOCK_OLD_WECHAT_KEY = 'oldWechat'

declare module './browser/phoneCommands' {
  interface PhoneCommands {
    /** Simulates an older version of WeChat, without `requestWechatUserProfile`. */
    setOldWechat?(isOld: boolean): void
  }
}
addPhoneCommands({
  setOldWechat(isOld) {
    platformStorage.set(MOCK_OLD_WECHAT_KEY, isOld)
  },
})
