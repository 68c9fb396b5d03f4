/** The content of the home tab. Field names are the server's. */

export interface HomeFeed {
  classifyPojoList?: HomeSection[]
  mainBannerList?: HomeBanner[]
  popupPicturesList?: PopupPicture[]
  unreadMessageNumber?: number
  /** 1 on days of mourning, when the page is shown without colors. */
  grayDisplaySwitch?: number
}

/** The `type` of a section, which says what it contains. */
export const SECTION_TYPE = {
  COURSES: 1,
  /** Columns of teachers. */
  TEACHERS: 2,
  /** Short audio lessons, called "每天一分钟". */
  DAILY_AUDIO: 3,
  VIDEOS: 4,
  ARTICLES: 5,
  RANKINGS: 6,
  /** Recordings of public lectures. */
  LECTURES: 7,
  /** The latest lessons of all kinds. */
  WEEKLY_NEWS: 8,
  /** A single card that leads to the columns of teachers. */
  TEACHERS_CARD: 9,
} as const
export type SectionType = (typeof SECTION_TYPE)[keyof typeof SECTION_TYPE]

/** A section shows a few items. Its button "全部" opens a page with the whole list. */
export interface HomeSection {
  /** The server may send types that this version of the app doesn't know. */
  type: SectionType
  name?: string
  /** Identifies the section. The page with the whole list sends this id to get its title. */
  cateId: number | string
  /** Only for `SECTION_TYPE.COURSES`: the column that contains the whole list. */
  mainColumnId?: number
  /** The items. The fields depend on the type. */
  relevanceContent?: Record<string, unknown>
}

/** The content of a `SECTION_TYPE.TEACHERS_CARD`. */
export interface TeachersCardRecord {
  teacherLogo: string
  teacherIntroduction: string
}

/** The `bannerType`, which says what a banner opens. */
export const BANNER_TYPE = {
  /** A short video in the video tab. */
  SHORT_VIDEO: 0,
  /** A single audio lesson. */
  AUDIO: 1,
  ARTICLE: 2,
  COLUMN: 3,
  SELF_CHECK: 4,
  /** The page on which users invite friends. */
  INVITATION: 5,
  /** The link in `bannerCustomPath`. */
  CUSTOM_PATH: 6,
  /** The list of all short audio lessons. */
  DAILY_AUDIO: 7,
  COURSE: 8,
} as const
export type BannerType = (typeof BANNER_TYPE)[keyof typeof BANNER_TYPE]

export interface HomeBanner {
  bannerLogo?: string
  bannerType: BannerType
  /** The id of what the banner opens, whatever its type. */
  bannerArticleId?: number | string
  bannerCustomPath?: string
}

/** The mini program in WeChat that a link opens. */
interface MiniProgramFields {
  miniProgramAppId?: string
  miniProgramOriginalId?: string
  miniProgramPagePath?: string
  miniProgramEnvVersion?: string
}

/** The `jumpType` of pictures that open a mini program. */
export const MINI_PROGRAM_JUMP_TYPE = 2

/** A picture that covers the home tab after the start of the app. */
export interface PopupPicture extends MiniProgramFields {
  id: number
  image: string
  jumpUrl?: string
  jumpType?: number
  /** Set by the app: the user has seen the picture today. */
  isOpen?: boolean
}

/** The `id` of links that the app treats in a special way. */
export const MENU_LINK_ID = {
  COURSES: 1,
  GOALS: 4,
  CAMPS: 7,
  SELF_CHECKS: 10,
  INTERACTIVE_LEARNING: 11,
} as const

/** The `type` of links that open a mini program. */
export const MINI_PROGRAM_LINK_TYPE = 3

export interface MenuLink extends MiniProgramFields {
  id: number | string
  name: string
  icon?: string
  url?: string
  type?: number
}

export interface Menu {
  quickLinkVOList?: MenuLink[]
  /** The training camps that are open. If there is only one, its link opens that camp directly. */
  zarvicTrainingInfo?: OpenCamps
  haveUserGoal?: GoalStatus
  /** The column that the link to the courses opens. */
  mainColumnId?: number
}

interface OpenCamps {
  /** 0 if no camp is open. */
  trainingStatus?: number
  zarvicTrainingCount?: number
  /** The camp to open if there is only one. */
  trainingId?: number | string
}

interface GoalStatus {
  /** The user has at least one goal. */
  haveGoal?: boolean
  /** How many goals the user hasn't checked in for today. */
  goalCount?: number
}
