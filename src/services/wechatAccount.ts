import { toast } from '@/platform/feedback'
import { isInstalled } from '@/platform/runtime'
import { oauthProviders, wechatLogin, wechatProfile } from '@/platform/wechat'
import { orNothing } from '@/utils/wait'
import { phoneFields } from './signIn'

/** Asks the member for their WeChat identity, in the fields that the server takes; nothing when there is none to be had. */
export async function wechatFields(refused: string) {
  if ((await orNothing(isInstalled('wechat'))) === false) {
    toast('请先安装微信')
    return undefined
  }
  try {
    if (!(await oauthProviders()).includes('weixin')) throw new Error('no provider')
    await wechatLogin()
  } catch {
    toast(refused)
    return undefined
  }
  const profile = await orNothing(wechatProfile())
  if (!profile) {
    toast('获取信息失败')
    return undefined
  }
  const { openId, unionId, avatarUrl, nickName } = profile
  return { openId, unionId, headImgUrl: avatarUrl, nickName, ...(await phoneFields()) }
}
