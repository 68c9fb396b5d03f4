import type { HomeBanner } from '@/components/furniture/openBanner'
import type { PopupPicture } from './popup/choose'

/** What the server puts onto the home tab, in its order. */
export interface HomeFeed {
  classifyPojoList?: HomeSection[]
  mainBannerList?: HomeBanner[]
  popupPicturesList?: PopupPicture[]
  unreadMessageNumber?: number
  /** 1 on days of mourning. */
  grayDisplaySwitch?: number
}

export interface HomeSection {
  /** What it holds, see `HomeSection.vue`; a type that this version doesn't know shows nothing. */
  type: number
  name: string
  /** Named to the full lists that it opens. */
  cateId: number | string
  mainColumnId?: number
  relevanceContent?: Record<string, unknown>
}

export const keyOf = ({ type, cateId }: HomeSection) => `${type} ${cateId}`

/** A section that hasn't changed stays the same object, so that a reload draws nothing anew. */
export function keepUnchanged(next: HomeSection[], before: HomeSection[] = []): HomeSection[] {
  const known = new Map(before.map((section) => [JSON.stringify(section), section]))
  return next.map((section) => known.get(JSON.stringify(section)) ?? section)
}
