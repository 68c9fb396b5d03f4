import type { ShareSettings } from '@/apis/records/share'
import { config, picture } from '@/config'
import type { LinkCard } from '@/platform/share'
import type { SharedCamp } from '@/services/campaign'

/** What somebody shares: a page with words about it, or a picture. */
export interface ShareSubject {
  /** The page's path with its query and a leading slash, or a whole web address. */
  path: string
  /** Without words of its own the subject goes out with the page's share settings. */
  title?: string
  content?: string
  logo?: string
  /** The address of a picture that WeChat gets in place of the link. WeCom gets it only where `pictureToWecom` says so. */
  picture?: string
  pictureToWecom?: boolean
  /** A post, or an item of interactive learning, whose shares are counted. */
  postId?: number | string
  interactId?: number | string
  /** The content on the page: kind 1 is a course, 2 an article, 3 an audio, 4 a video. */
  resource?: { resourceId: number | string; resourceType: number }
  /** The training camp's lesson on the page. */
  training?: SharedCamp
  /** A further tile: makes a picture of the subject, or saves the one there is. */
  extra?: 'picture' | 'save'
  /** Leaves only these tiles. */
  only?: ShareTile[]
}

export type ShareTile = 'chat' | 'moments' | 'wecom' | 'picture' | 'save'

export function tilesOf({ extra, only }: Pick<ShareSubject, 'extra' | 'only'>): ShareTile[] {
  const row: ShareTile[] = ['chat', 'moments', 'wecom']
  if (extra) row.push(extra)
  return only?.length ? row.filter((tile) => only.includes(tile)) : row
}

/** The address on the platform's web site; it names the sharer, so that a visitor can become their fan. */
export const shareHref = (path: string, sharer: number | string) =>
  /^https?:/i.test(path) ? path : `${config.url}${path}${path.includes('?') ? '&' : '?'}promoteId=${sharer}&isShare=1`

const LONGEST = 50
/** An emoji at the edge goes whole or not at all. */
const shorten = (text: string) => text.slice(0, LONGEST).replace(/[\uD800-\uDBFF]$/, '')
const thumbnail = (logo: string) => logo && `${picture(logo)}?imageView2/2/w/100/h/100`

/** `member` stands in where the settings don't name the sharer. */
export function cardOf(subject: ShareSubject, settings: ShareSettings, member?: number | string): LinkCard {
  const sharer = Number(settings.userId) || (subject.interactId && Number(settings.callerId)) || member || 0
  return {
    title: subject.title ?? settings.shareTitle ?? '',
    summary: shorten(subject.content ?? settings.shareContent ?? ''),
    href: shareHref(subject.path, sharer),
    imageUrl: thumbnail(subject.logo ?? settings.shareLogo ?? ''),
  }
}
