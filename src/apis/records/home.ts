/** The content of the home tab. A column (专栏) is a series of courses. Field names are the server's. */

import type { CodeOf } from '@/utils/codes'
import type { SectionContent } from './homeSections'

/** Everything on the home tab except its menu. */
export interface HomeFeed {
  classifyPojoList?: HomeSection[]
  mainBannerList?: HomeBanner[]
  popupPicturesList?: PopupPicture[]
  unreadMessageNumber?: number
  /** 1 on days of mourning, when the page is shown without colors. */
  grayDisplaySwitch?: number
}

// Sections

/** What a section contains. */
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
  /** The weekly news: the latest lessons of all kinds. */
  WEEKLY_NEWS: 8,
  /** A single card that leads to the columns of teachers. */
  TEACHERS_CARD: 9,
} as const
export type SectionType = (typeof SECTION_TYPE)[keyof typeof SECTION_TYPE]

/** A section shows a few items. Its button "全部" opens a page with the whole list. */
export interface HomeSection {
  type: CodeOf<typeof SECTION_TYPE>
  name?: string
  /** Identifies the section. The page with the whole list sends this id to get its title. */
  cateId: number | string
  /** Only for `SECTION_TYPE.COURSES`: the column that contains the whole list. */
  mainColumnId?: number
  /** What the section shows. */
  relevanceContent?: SectionContent
}

// Banners

/** What a banner opens. */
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
  bannerType: CodeOf<typeof BANNER_TYPE>
  /** The id of what the banner opens, whatever its type. */
  bannerArticleId?: number | string
  bannerCustomPath?: string
}

// Popups and the menu

/** The mini program in WeChat that a link opens. */
interface MiniProgramFields {
  /** Has to be set, although the app opens the mini program by its original id. */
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
  /** `MINI_PROGRAM_JUMP_TYPE` if the picture opens a mini program. */
  jumpType?: number
  /** Whether the user has seen the picture today. The app adds this field when it stores the picture. */
  isOpen?: boolean
}

/** The ids of links for which the app has rules of its own: see `menuLinks.ts`. */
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
  /** `MINI_PROGRAM_LINK_TYPE` if the link opens a mini program. */
  type?: number
}

/** The menu of links on the home tab, and what the app needs to open them. */
export interface Menu {
  quickLinkVOList?: MenuLink[]
  zarvicTrainingInfo?: OpenCamps
  haveUserGoal?: GoalStatus
  /** The column that the link to the courses opens. */
  mainColumnId?: number
}

/**
 * The training camps that are open. If there is only one, the link `CAMPS` opens it, and otherwise the list of camps.
 */
interface OpenCamps {
  /** 0 if no camp is open. */
  trainingStatus?: number
  /** The number of open camps. */
  zarvicTrainingCount?: number
  /** The camp to open if there is only one. */
  trainingId?: number | string
}

interface GoalStatus {
  /** Whether the user has at least one goal. */
  haveGoal?: boolean
  /** How many goals the user hasn't checked in for today. */
  goalCount?: number
}
