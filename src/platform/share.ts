import { wecomApp } from '@/config/wecom'
import { confirmInMockApp, type MockApp } from './browser/mockApps'
import { callPhone, isPackagedApp } from './bridge'
import { isInstalled } from './otherApps'

/** Sharing a link or a picture through WeChat or WeCom, where the user chooses who gets it. */

/** `moments`: the user's public feed in WeChat. */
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

type WechatScene = 'WXSceneSession' | 'WXSceneTimeline'
const WECHAT_SCENES = { chat: 'WXSceneSession', moments: 'WXSceneTimeline' } as const
/** WeChat's numbers for what is shared. */
const SHARE_TYPE = { LINK: 0, PICTURE: 2 } as const
type WechatShare = { scene: WechatScene } & (
  ({ type: typeof SHARE_TYPE.LINK } & LinkCard) | { type: typeof SHARE_TYPE.PICTURE; imageUrl: string }
)

declare module './bridge' {
  interface BridgeCalls {
    shareProviders(): string[]
    shareToWechat(content: WechatShare): void
    registerWecom(app: typeof wecomApp): void
    shareLinkToWecom(link: LinkCard): void
    /** `path` is the address that the app uses for the file; the phone finds the file by it. */
    shareImageToWecom(picture: { filename: string; path: string }): void
  }
}

/** Resolves when the user is back. Rejects if the other app is missing or the user shared nothing. */
export async function shareTo(target: ShareTarget, content: LinkCard | SharedPicture): Promise<void> {
  if (!isPackagedApp()) return mockShare(target, content)
  if (target === 'wecom') return shareToWecom(content)
  return shareToWechat(WECHAT_SCENES[target], content)
}

/** Rejects when the phone can't tell. */
export async function canShareToWechat(): Promise<boolean> {
  if (!isPackagedApp()) return isInstalled('wechat')
  const providers = await callPhone('shareProviders')
  return providers.includes('weixin')
}

async function shareToWechat(scene: WechatScene, content: LinkCard | SharedPicture) {
  if (!(await canShareToWechat())) throw new Error('WeChat is not installed.')
  if ('picture' in content)
    await callPhone('shareToWechat', { scene, type: SHARE_TYPE.PICTURE, imageUrl: content.picture })
  else await callPhone('shareToWechat', { scene, type: SHARE_TYPE.LINK, ...content })
}

async function shareToWecom(content: LinkCard | SharedPicture) {
  await callPhone('registerWecom', wecomApp)
  if ('picture' in content) await callPhone('shareImageToWecom', { filename: content.name, path: content.picture })
  else await callPhone('shareLinkToWecom', content)
}

const MOCK_TITLES: Record<ShareTarget, string> = {
  chat: '微信 · 发送给朋友',
  moments: '微信 · 分享到朋友圈',
  wecom: '企业微信 · 发送给同事',
}

async function mockShare(target: ShareTarget, content: LinkCard | SharedPicture) {
  const app = target === 'wecom' ? 'wecom' : 'wechat'
  if (!(await isInstalled(app))) throw new Error('The other app is not installed.')
  const preview = 'picture' in content ? { picture: content.picture } : previewLink(content)
  const title = MOCK_TITLES[target]
  const isConfirmed = await confirmInMockApp({ title, ...preview, confirm: '确认分享', cancel: '取消分享' })
  if (!isConfirmed) throw new Error('The user canceled sharing.')
}

const previewLink = ({ title, summary, href, imageUrl }: LinkCard): Partial<MockApp> => ({
  picture: imageUrl || undefined,
  rows: [
    { label: '标题', value: title },
    { label: '摘要', value: summary },
  ],
  link: href,
})
