import { toast } from '@/platform/feedback'
import { oauthProviders, wechatLogin, wechatProfile } from '@/platform/wechat'
import { orNothing } from '@/utils/wait'
import { phoneFields } from './signIn'

/** Asks the member for their WeChat identity, in the fields that the server takes; nothing when there is none to be had. */
export async function wechatFields(refused: string) {
  const providers = await orNothing(oauthProviders())
  if (!providers?.includes('weixin')) return undefined
  try {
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
