import { wecomApp } from '@/config/wecom'
import { bridge } from './bridge'
import { isInstalled } from './runtime'
import { askStandIn, type StandIn } from './standIn'

/** Hands a link or a picture to another app, where the member picks who gets it. */

export type ShareTarget = 'chat' | 'moments' | 'wecom'
export interface LinkCard {
  title: string
  summary: string
  href: string
  imageUrl: string
}
interface SharedPicture {
  picture: string
  name: string
}

const SCENES = { chat: 'WXSceneSession', moments: 'WXSceneTimeline' } as const
type WechatShare = { scene: 'WXSceneSession' | 'WXSceneTimeline' } & (
  ({ type: 0 } & LinkCard) | { type: 2; imageUrl: string }
)

declare module './bridge' {
  interface BridgeCalls {
    shareProviders: { answer: string[] }
    shareToWechat: { send: WechatShare }
    registerWecom: { send: typeof wecomApp }
    shareLinkToWecom: { send: LinkCard }
    /** The phone finds the file by the app's own address for it. */
    shareImageToWecom: { send: { filename: string; path: string } }
  }
}

/** Settles when the member is back; fails when the other app is missing or nothing was sent. */
export async function shareTo(target: ShareTarget, what: LinkCard | SharedPicture): Promise<void> {
  if (!bridge()) return showCard(target, what)
  await (target === 'wecom' ? toWecom(what) : toWechat(SCENES[target], what))
}

/** Fails when the phone can't tell. */
export const canShareToWechat = async () =>
  bridge() ? (await bridge()!.call('shareProviders', undefined)).includes('weixin') : isInstalled('wechat')

async function toWechat(scene: WechatShare['scene'], what: LinkCard | SharedPicture) {
  if (!(await canShareToWechat())) throw new Error('WeChat is missing')
  await bridge()!.call(
    'shareToWechat',
    'picture' in what ? { scene, type: 2, imageUrl: what.picture } : { scene, type: 0, ...what },
  )
}

async function toWecom(what: LinkCard | SharedPicture) {
  const phone = bridge()!
  await phone.call('registerWecom', wecomApp)
  if ('picture' in what) await phone.call('shareImageToWecom', { filename: what.name, path: what.picture })
  else await phone.call('shareLinkToWecom', what)
}

const TITLES: Record<ShareTarget, string> = {
  chat: '微信 · 发送给朋友',
  moments: '微信 · 分享到朋友圈',
  wecom: '企业微信 · 发送给同事',
}

async function showCard(target: ShareTarget, what: LinkCard | SharedPicture) {
  if (!(await isInstalled(target === 'wecom' ? 'wecom' : 'wechat'))) throw new Error('The other app is missing')
  const card: Partial<StandIn> =
    'picture' in what
      ? { picture: what.picture }
      : {
          picture: what.imageUrl || undefined,
          rows: [
            { label: '标题', value: what.title },
            { label: '摘要', value: what.summary },
          ],
          link: what.href,
        }
  const sent = await askStandIn({ title: TITLES[target], ...card, confirm: '确认分享', cancel: '取消分享' })
  if (!sent) throw new Error('cancelled')
}
