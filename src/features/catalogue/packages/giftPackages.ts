import { ITEM_TYPE } from '@/apis/records/player'
import type { ContentKind } from '@/services/content'
import type { CodeOf } from '@/utils/codes'
import { SHARE_TYPE } from '../shareTypes'

/** A free package of audio courses. Each user has to claim it once before studying the courses. */
export interface GiftPackage {
  giftId: number
  /** The type of the courses in the player. */
  playerItemType: CodeOf<typeof ITEM_TYPE>
  shareType: CodeOf<typeof SHARE_TYPE>
  /** Tells `openContent` which page shows a course. Each package has its own course page. */
  contentKind: ContentKind
  /** Whether a course stays locked until the user has done the homework for the previous one. */
  isSequential: boolean
  /** Whether a popup confirms that the user has claimed the package. */
  hasClaimPopup: boolean
  /** Whether the page has buttons at its bottom even while the package has no courses. */
  hasButtonsWhenEmpty: boolean
  /** Shown after a tap on the play button of a course without a recording. If this is missing, the tap does nothing. */
  noRecordingMessage?: string
}

/** What the page of a package shows before the claim. The pictures are paths for `getPictureUrl`. */
export interface PackageIntroduction {
  title: string
  picture: string
  backgroundImage?: string
  paragraphs: string[]
}

export const FAMILY_CLASS_PACKAGE: GiftPackage = {
  giftId: 1,
  playerItemType: ITEM_TYPE.FAMILY_CLASS_COURSE,
  shareType: SHARE_TYPE.FAMILY_CLASS,
  contentKind: 'packageCourse',
  isSequential: true,
  hasClaimPopup: true,
  hasButtonsWhenEmpty: false,
  // A refresh helps if the recording was added after the page had loaded the courses.
  noRecordingMessage: '播放失败，请刷新重试!',
}

export const GROWTH_CAMP_PACKAGE: GiftPackage = {
  giftId: 2,
  playerItemType: ITEM_TYPE.GROWTH_CAMP_COURSE,
  shareType: SHARE_TYPE.GROWTH_CAMP,
  contentKind: 'childrenCourse',
  isSequential: false,
  hasClaimPopup: false,
  hasButtonsWhenEmpty: true,
}
