import { toast } from '@/platform/feedback'
import { isInstalled } from '@/platform/runtime'
import { answerOr } from '@/platform/returnByHand'
import { oauthProviders, wechatLogin, wechatProfile } from '@/platform/wechat'
import { orNothing } from '@/utils/wait'
import { phoneFields } from './signIn'

/** WeChat's answer may come some seconds after the member. */
const ANSWER_MS = 10_000

/** Asks the member for their WeChat identity, in the fields that the server takes; nothing when there is none to be had. */
export async function wechatFields(refused: string) {
  if ((await orNothing(isInstalled('wechat'))) === false) {
    toast('请先安装微信')
    return undefined
  }
  try {
    if (!(await oauthProviders()).includes('weixin')) throw new Error('no provider')
    const agreed = wechatLogin().then(() => true)
    if (!(await answerOr(agreed, false, ANSWER_MS))) throw new Error('no answer')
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
