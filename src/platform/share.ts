/** Sharing a link or a picture through WeChat or WeCom, where the user chooses who gets it. */

import { wecomApp } from '@/config/wecom'
import { callNative, isPackagedApp } from './bridge'
import { confirmInMockApp, type MockApp } from './browser/mockApps'
import { isInstalled } from './otherApps'

/** `chat`: a message in WeChat. `moments`: the user's public feed in WeChat. `wecom`: a message in WeCom. */
export type ShareTarget = 'chat' | 'moments' | 'wecom'

export interface LinkCard {
  title: string
  summary: string
  href: string
  /** The small picture on the card. Empty if there is none. */
  imageUrl: string
}

/** A picture that is shared itself, without a link. */
interface SharedPicture {
  pictureUrl: string
  filename: string
}
type SharedContent = LinkCard | SharedPicture
const isPicture = (content: SharedContent): content is SharedPicture => 'pictureUrl' in content

const WECHAT_SCENES = { chat: 'WXSceneSession', moments: 'WXSceneTimeline' } as const
type WechatScene = (typeof WECHAT_SCENES)[keyof typeof WECHAT_SCENES]

/** WeChat's numbers for what is shared. */
const SHARE_TYPE = { LINK: 0, PICTURE: 2 } as const

interface WechatLink extends LinkCard {
  scene: WechatScene
  type: typeof SHARE_TYPE.LINK
}
interface WechatPicture {
  scene: WechatScene
  type: typeof SHARE_TYPE.PICTURE
  /** The shared picture itself. In a `WechatLink`, this field is the small picture on the card. */
  imageUrl: string
}

declare module './bridge' {
  interface BridgeCalls {
    /** Returns the names of the services through which the phone can share. WeChat is "weixin". */
    shareProviders(): string[]
    shareToWechat(content: WechatLink | WechatPicture): void
    registerWecom(app: typeof wecomApp): void
    shareLinkToWecom(link: LinkCard): void
    /** `path` is the URL under which the web view loads the picture. The native part finds the file by it. */
    shareImageToWecom(picture: { filename: string; path: string }): void
  }
}

/**
 * Opens WeChat or WeCom, where the user shares the content. Resolves when the user is back. Rejects if the other app is
 * missing or the user shared nothing.
 */
export async function shareTo(target: ShareTarget, content: SharedContent): Promise<void> {
  if (!isPackagedApp()) return shareToMockApp(target, content)
  if (target === 'wecom') return shareToWecom(content)
  return shareToWechat(WECHAT_SCENES[target], content)
}

/** Whether WeChat is installed. Rejects if the phone can't tell. */
export async function canShareToWechat(): Promise<boolean> {
  if (!isPackagedApp()) return isInstalled('wechat')
  const providers = await callNative('shareProviders')
  return providers.includes('weixin')
}

async function shareToWechat(scene: WechatScene, content: SharedContent) {
  if (!(await canShareToWechat())) throw new Error('WeChat is not installed.')
  if (isPicture(content)) {
    return callNative('shareToWechat', { scene, type: SHARE_TYPE.PICTURE, imageUrl: content.pictureUrl })
  }
  return callNative('shareToWechat', { scene, type: SHARE_TYPE.LINK, ...content })
}

async function shareToWecom(content: SharedContent) {
  // WeCom requires this before the app shares anything. Registering again does no harm.
  await callNative('registerWecom', wecomApp)
  if (isPicture(content)) {
    return callNative('shareImageToWecom', { filename: content.filename, path: content.pictureUrl })
  }
  return callNative('shareLinkToWecom', content)
}

// The mock for browsers

const MOCK_TITLES: Record<ShareTarget, string> = {
  chat: '微信 · 发送给朋友',
  moments: '微信 · 分享到朋友圈',
  wecom: '企业微信 · 发送给同事',
}

async function shareToMockApp(target: ShareTarget, content: SharedContent) {
  const app = target === 'wecom' ? 'wecom' : 'wechat'
  if (!(await isInstalled(app))) throw new Error('The other app is not installed.')
  const preview = isPicture(content) ? { picture: content.pictureUrl } : getLinkPreview(content)
  const isConfirmed = await confirmInMockApp({
    ...preview,
    title: MOCK_TITLES[target],
    confirmText: '确认分享',
    cancelText: '取消分享',
  })
  if (!isConfirmed) throw new Error('The user canceled sharing.')
}

const getLinkPreview = ({ title, summary, href, imageUrl }: LinkCard): Partial<MockApp> => ({
  picture: imageUrl || undefined,
  rows: [
    { label: '标题', value: title },
    { label: '摘要', value: summary },
  ],
  link: href,
})
