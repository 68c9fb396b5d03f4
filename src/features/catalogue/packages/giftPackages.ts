import { ITEM_TYPE } from '@/apis/records/player'
import type { ContentKind } from '@/services/content'

/** A free package of audio courses. Each user can claim it once. */
export interface GiftPackage {
  giftId: number
  /** The type of its courses in the player, one of `ITEM_TYPE`. */
  playType: number
  /** Number of the server's share settings for the package. */
  shareType: number
  /** What its courses are for `openContent`. */
  contentKind: ContentKind
  /** A course stays locked until the user has done the homework for the previous one. */
  isSequential: boolean
  /** A popup confirms that the user has claimed the package. */
  hasClaimPopup: boolean
  /** What the user reads when they want to play a course without a recording. */
  notPlayableMessage?: string
}

export const FAMILY_CLASS: GiftPackage = {
  giftId: 1,
  playType: ITEM_TYPE.FAMILY_CLASS_COURSE,
  shareType: 14,
  contentKind: 'packageCourse',
  isSequential: true,
  hasClaimPopup: true,
  notPlayableMessage: '播放失败，请刷新重试!',
}

export const GROWTH_CAMP: GiftPackage = {
  giftId: 2,
  playType: ITEM_TYPE.GROWTH_CAMP_COURSE,
  shareType: 18,
  contentKind: 'childrenCourse',
  isSequential: false,
  hasClaimPopup: false,
}

/** `00:05:30` becomes `05分30秒`. Leading zeros stay. */
export function formatCourseDuration(duration: string | undefined): string {
  const [seconds = '0', minutes = '0', hours] = duration ? duration.split(':').reverse() : []
  const hoursText = Number(hours) > 0 ? `${hours}时` : ''
  return `${hoursText}${minutes}分${seconds}秒`
}
