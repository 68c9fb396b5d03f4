/** What the server puts onto the home tab, in its order. */
export interface HomeFeed {
  classifyPojoList?: HomeSection[]
  mainBannerList?: HomeBanner[]
  popupPicturesList?: PopupPicture[]
  unreadMessageNumber?: number
  /** 1 on days of mourning. */
  grayDisplaySwitch?: number
}

/** What a section holds. */
export const SECTION = {
  COURSES: 1,
  TEACHERS: 2,
  MINUTES: 3,
  VIDEOS: 4,
  ARTICLES: 5,
  RANKINGS: 6,
  LECTURES: 7,
  NEWS: 8,
  /** One card that leads to the teachers. */
  ENTRY: 9,
} as const
export type SectionType = (typeof SECTION)[keyof typeof SECTION]

export interface HomeSection {
  /** A type that this version doesn't know shows nothing. */
  type: SectionType
  name?: string
  /** Named to the full lists that it opens. */
  cateId: number | string
  mainColumnId?: number
  relevanceContent?: Record<string, unknown>
}

/** Where a banner leads. */
export const BANNER = {
  VIDEO_FEED: 0,
  AUDIO: 1,
  ARTICLE: 2,
  COLUMN: 3,
  SELF_CHECK: 4,
  INVITATION: 5,
  OWN_PATH: 6,
  MINUTES: 7,
  COURSE: 8,
} as const
export type BannerType = (typeof BANNER)[keyof typeof BANNER]

export interface HomeBanner {
  bannerLogo?: string
  bannerType: BannerType
  bannerArticleId?: number | string
  /** For `BANNER.OWN_PATH`. */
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
  icon?: string
  url?: string
  /** 3 for a mini program. */
  type?: number
  miniProgramAppId?: string
  miniProgramOriginalId?: string
  miniProgramPagePath?: string
  miniProgramEnvVersion?: string
}

interface Camps {
  trainingStatus?: number
  zarvicTrainingCount?: number
  trainingId?: number | string
}

export interface Menu {
  quickLinkVOList?: MenuLink[]
  zarvicTrainingInfo?: Camps
  haveUserGoal?: { haveGoal?: boolean; goalCount?: number }
  /** The member's main column. */
  mainColumnId?: number
}
