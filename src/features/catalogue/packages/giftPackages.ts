import { ITEM_TYPE } from '@/apis/records/player'
import type { ContentKind } from '@/services/content'
import { SHARE_TYPE } from '../shareTypes'

/** A free package of audio courses. Each user has to claim it once before studying the courses. */
export interface GiftPackage {
  giftId: number
  /** The type of the courses in the player, one of `ITEM_TYPE`. */
  playerItemType: number
  /** One of `SHARE_TYPE`. */
  shareType: number
  /** What `openContent` needs to know to open one of the courses. */
  contentKind: ContentKind
  /** A course stays locked until the user has done the homework for the previous one. */
  isSequential: boolean
  /** A popup confirms that the user has claimed the package. */
  hasClaimPopup: boolean
  /** The page has no buttons at its bottom while the package has no courses. */
  hidesButtonsWhenEmpty: boolean
  /** Shown after a tap on the play button of a course without a recording. If this is missing, the tap does nothing. */
  notPlayableMessage?: string
}

export const FAMILY_CLASS: GiftPackage = {
  giftId: 1,
  playerItemType: ITEM_TYPE.FAMILY_CLASS_COURSE,
  shareType: SHARE_TYPE.FAMILY_CLASS,
  contentKind: 'packageCourse',
  isSequential: true,
  hasClaimPopup: true,
  hidesButtonsWhenEmpty: true,
  notPlayableMessage: '播放失败，请刷新重试!',
}

export const GROWTH_CAMP: GiftPackage = {
  giftId: 2,
  playerItemType: ITEM_TYPE.GROWTH_CAMP_COURSE,
  shareType: SHARE_TYPE.GROWTH_CAMP,
  contentKind: 'childrenCourse',
  isSequential: false,
  hasClaimPopup: false,
  hidesButtonsWhenEmpty: false,
}
