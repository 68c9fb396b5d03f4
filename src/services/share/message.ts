import type { POST_LESSON_TYPE } from '@/apis/records/circle'
import type { ShareSettings } from '@/apis/records/share'
import { config, getPictureUrl } from '@/config'
import type { LinkCard } from '@/platform/share'
import type { SharedCamp } from '@/services/campLessons'
import type { CodeOf } from '@/utils/codes'
import { isHttpUrl } from '@/utils/origins'

/** What the user shares: a link to a page, or a picture. */
export interface ShareSubject {
  /** The page's path and query with a leading slash, or a whole web address. */
  path: string
  /** Title, text and logo of the link. The server's share settings replace those that are missing. */
  title?: string
  content?: string
  logo?: string
  /**
   * The address of a picture, which WeChat gets instead of the link. WeCom still gets the link, unless
   * `sendsPictureToWecom` is set.
   */
  picture?: string
  sendsPictureToWecom?: boolean

  // The content for which the server counts the share

  /** A post of the learning circle. */
  postId?: number | string
  /** A chat lesson (互动学习). */
  interactId?: number | string
  /** A lesson. */
  resource?: { resourceId: number | string; resourceType: CodeOf<typeof POST_LESSON_TYPE> }
  /** A training camp, or a stage or lesson of one. */
  training?: SharedCamp

  // The tiles of the share sheet

  /** Adds a tile that makes a picture of the subject, or one that saves its picture. */
  extraTile?: 'makePicture' | 'savePicture'
  /** Hides all other tiles. An empty list hides none. */
  onlyTiles?: ShareTile[]
}

/** A tile of the share sheet: a WeChat chat, WeChat moments, WeCom, or one that makes or saves a picture. */
export type ShareTile = 'chat' | 'moments' | 'wecom' | 'makePicture' | 'savePicture'

export function getShareTiles({ extraTile, onlyTiles }: ShareSubject): ShareTile[] {
  const tiles: ShareTile[] = ['chat', 'moments', 'wecom']
  if (extraTile) tiles.push(extraTile)
  if (!onlyTiles?.length) return tiles
  return tiles.filter((tile) => onlyTiles.includes(tile))
}

/**
 * Returns the address of a page on the platform's website. It names the user who shares it, so that visitors become
 * their followers. A whole web address is returned as it is.
 */
export function buildShareUrl(path: string, sharerId: number | string): string {
  if (isHttpUrl(path)) return path
  const separator = path.includes('?') ? '&' : '?'
  return `${config.url}${path}${separator}promoteId=${sharerId}&isShare=1`
}

/** The link as other apps show it. `currentUserId` counts as the sharer if the settings don't name one. */
export function toLinkCard(subject: ShareSubject, settings: ShareSettings, currentUserId?: number | string): LinkCard {
  // For chat lessons, the server may send the sharer in `callerId` instead of `userId`.
  const chatLessonSharerId = subject.interactId ? Number(settings.callerId) : 0
  const sharerId = Number(settings.userId) || chatLessonSharerId || currentUserId || 0
  return {
    title: subject.title ?? settings.shareTitle ?? '',
    summary: truncateSummary(subject.content ?? settings.shareContent ?? ''),
    href: buildShareUrl(subject.path, sharerId),
    imageUrl: getThumbnailUrl(subject.logo ?? settings.shareLogo ?? ''),
  }
}

const MAX_SUMMARY_LENGTH = 50

/** The first half of an emoji that has lost its second half. */
const HALF_EMOJI_AT_END = /[\uD800-\uDBFF]$/
const truncateSummary = (text: string) => text.slice(0, MAX_SUMMARY_LENGTH).replace(HALF_EMOJI_AT_END, '')

/** Other apps show the logo as a small thumbnail, so the picture server scales it down to 100 pixels. */
function getThumbnailUrl(logo: string): string {
  if (!logo) return ''
  return `${getPictureUrl(logo)}?imageView2/2/w/100/h/100`
}
