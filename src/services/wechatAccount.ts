import { toast } from '@/platform/feedback'
import { isInstalled } from '@/platform/otherApps'
import { resultOrFallback } from '@/platform/returnWithoutResult'
import { canLogInWithWechat, getWechatProfile, logInWithWechat } from '@/platform/wechat'
import { undefinedOnError } from '@/utils/wait'
import { getDeviceFields } from './login'

/**
 * Lets the user log in with WeChat, and returns their identity there, in the fields that the server expects. If that
 * fails, returns `undefined`, and a toast says why. The toast is `rejectedMessage` if the login itself has failed, for
 * example because the user has declined it.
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

/** Resolves with whether the login has succeeded. Rejects if WeChat reports an error. */
async function tryWechatLogin(): Promise<boolean> {
  if (!(await canLogInWithWechat())) return false
  const login = logInWithWechat().then(() => true)
  // If the user returns to the app and no result follows in time, the login counts as failed.
  return resultOrFallback(login, false, RESULT_TIMEOUT_MS)
}
