/** The content of the home tab. */
export interface HomeFeed {
  classifyPojoList?: HomeSection[]
  mainBannerList?: HomeBanner[]
  popupPicturesList?: PopupPicture[]
  unreadMessageNumber?: number
  /** 1 on days of mourning, when the page is shown without colours. */
  grayDisplaySwitch?: number
}

/** The `type` of a section, which says what it contains. */
export const SECTION = {
  COURSES: 1,
  TEACHERS: 2,
  MINUTES: 3,
  VIDEOS: 4,
  ARTICLES: 5,
  RANKINGS: 6,
  LECTURES: 7,
  NEWS: 8,
  /** A single card that leads to the columns of famous teachers. */
  ENTRY: 9,
} as const
export type SectionType = (typeof SECTION)[keyof typeof SECTION]

export interface HomeSection {
  /** The server may send types that this version of the app doesn't know. */
  type: SectionType
  name?: string
  /** The page with the whole list needs this id. */
  cateId: number | string
  mainColumnId?: number
  relevanceContent?: Record<string, unknown>
}

/** The `bannerType`, which says what a banner opens. */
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
  /** Set by the app: the user has seen the picture today. */
  isOpen?: boolean
}

export interface MenuLink {
  /** Some links need special treatment, see `openMenuLink`. */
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

/** The training camps that the user can join. With a single one, its link opens that camp directly. */
interface Camps {
  trainingStatus?: number
  zarvicTrainingCount?: number
  trainingId?: number | string
}

export interface Menu {
  quickLinkVOList?: MenuLink[]
  zarvicTrainingInfo?: Camps
  haveUserGoal?: { haveGoal?: boolean; goalCount?: number }
  /** The column that the link to the courses opens. */
  mainColumnId?: number
}
