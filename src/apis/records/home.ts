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

export interface HomeBanner {
  bannerLogo: string
  bannerType: number
  bannerArticleId?: number | string
  /** For type 6. */
  bannerCustomPath?: string
}

export interface PopupPicture {
  id: number
  image: string
  jumpUrl?: string
  /** 2 for a mini program. */
  jumpType?: number
  miniProgramAppId?: string
  miniProgramOriginalId?: string
  miniProgramPagePath?: string
  miniProgramEnvVersion?: string
  /** Shown today. */
  isOpen?: boolean
}

export interface MenuLink {
  /** Which rule opens it, see below. */
  id: number | string
  name: string
  icon: string
  url?: string
  /** 3 for a mini program. */
  type?: number
  miniProgramAppId?: string
  miniProgramOriginalId?: string
  miniProgramPagePath?: string
  miniProgramEnvVersion?: string
}

export interface Camps {
  trainingStatus?: number
  zarvicTrainingCount?: number
  trainingId?: number | string
}

export interface Menu {
  quickLinkVOList?: MenuLink[]
  zarvicTrainingInfo?: Camps
  /** The member's main column. */
  mainColumnId?: number
}
