import { toast } from '@/platform/feedback'
import { isInstalled } from '@/platform/otherApps'
import { resultOrFallback } from '@/platform/returnWithoutResult'
import { getOauthProviders, logInWithWechat, getWechatProfile } from '@/platform/wechat'
import { undefinedOnError } from '@/utils/wait'
import { getDeviceFields } from './login'

/** WeChat may deliver its result some seconds after the user has returned to the app. */
const RESULT_TIMEOUT_MS = 10_000

/**
 * Asks the user for their WeChat identity, and returns it in the fields that the server expects. If there is none, a
 * toast says why: `rejectedMessage` if the user or WeChat has declined.
 */
export async function requestWechatIdentity(rejectedMessage: string) {
  const isWechatInstalled = await undefinedOnError(isInstalled('wechat'))
  // `undefined` means that the phone can't tell whether WeChat is installed. The login is tried then.
  if (isWechatInstalled === false) {
    toast('请先安装微信')
    return undefined
  }
  try {
    const providers = await getOauthProviders()
    if (!providers.includes('weixin')) throw new Error('no provider')
    const loggedIn = logInWithWechat().then(() => true)
    if (!(await resultOrFallback(loggedIn, false, RESULT_TIMEOUT_MS))) throw new Error('no answer')
  } catch {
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
