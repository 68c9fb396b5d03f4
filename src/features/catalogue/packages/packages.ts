import type { ContentKind } from '@/services/content'

/** A free package of audio courses, claimed once. */
export interface GiftPackage {
  giftId: number
  playType: number
  shareType: number
  /** Where its courses open. */
  kind: ContentKind
  /** Each course waits for the homework on the one before. */
  inOrder: boolean
  /** A claim is greeted by a picture. */
  celebrates: boolean
  /** Said for a course without a recording. */
  unplayable?: string
}

export const FAMILY_CLASS: GiftPackage = {
  giftId: 1,
  playType: 9,
  shareType: 14,
  kind: 'packageCourse',
  inOrder: true,
  celebrates: true,
  unplayable: '播放失败，请刷新重试!',
}

export const GROWTH_CAMP: GiftPackage = {
  giftId: 2,
  playType: 10,
  shareType: 18,
  kind: 'childrenCourse',
  inOrder: false,
  celebrates: false,
}

/** `00:05:30` as `05分30秒`, the parts as the server wrote them. */
export function lengthOf(duration: string | undefined): string {
  const [seconds = '0', minutes = '0', hours] = duration ? duration.split(':').reverse() : []
  return `${Number(hours) > 0 ? `${hours}时` : ''}${minutes}分${seconds}秒`
}
