import { toast } from '@/platform/feedback'
import { isInstalled } from '@/platform/otherApps'
import { resultOrFallback } from '@/platform/returnWithoutResult'
import { getOauthProviders, logInWithWechat, getWechatProfile } from '@/platform/wechat'
import { undefinedOnError } from '@/utils/wait'
import { getDeviceFields } from './login'

/**
 * Asks the user for their WeChat identity, and returns it in the fields that the server expects. Otherwise returns
 * `undefined`, and a toast says why: `rejectedMessage` if the user or WeChat has declined.
 */
export async function requestWechatIdentity(rejectedMessage: string) {
  const isWechatInstalled = await undefinedOnError(isInstalled('wechat'))
  // `undefined` means that the phone can't tell whether WeChat is installed. The login is tried then.
  if (isWechatInstalled === false) {
    toast('请先安装微信')
    return undefined
  }
  const isLoggedIn = await tryWechatLogin().catch(() => false)
  if (!isLoggedIn) {
    toast(rejectedMessage)
    return undefined
  }
  const profile = await undefinedOnError(getWechatProfile())
  if (!profile) {
    toast('获取信息失败')
    return undefined
  }
  const { openId, unionId, avatarUrl, nickName } = profile
  return { openId, unionId, headImgUrl: avatarUrl, nickName, ...(await getDeviceFields()) }
}

/** WeChat may deliver its result some seconds after the user has returned to the app. */
const RESULT_TIMEOUT_MS = 10_000

/** Resolves with `false` if the phone has no login with WeChat, or if the user has returned without a result. */
async function tryWechatLogin(): Promise<boolean> {
  const providers = await getOauthProviders()
  if (!providers.includes('weixin')) return false
  const loggedIn = logInWithWechat().then(() => true)
  return resultOrFallback(loggedIn, false, RESULT_TIMEOUT_MS)
}
