/**
 * The home tab of the mock server, as the platform's editors would arrange it. Most field names are the server's. The
 * types are stricter than those of the app, which has to cope with missing fields.
 *
 * Tests find sections and menu links by their names. Some also expect the ids of the lessons in a section.
 */

import {
  BANNER_TYPE,
  MINI_PROGRAM_JUMP_TYPE,
  SECTION_TYPE,
  type BannerType,
  type SectionType,
} from '../../../src/apis/records/home'
import type { TeachersCardRecord } from '../../../src/apis/records/homeSections'
import { defineTable } from '../../core/database'
import { menuLinks, PARENTING_ASSISTANT, type MiniProgram } from './menuLinks'

interface Banner {
  bannerLogo: string
  bannerType: BannerType
  bannerArticleId?: number
  bannerCustomPath?: string
}

interface Popup extends Partial<MiniProgram> {
  id: number
  image: string
  jumpUrl: string
  jumpType?: number
}

export interface Section {
  type: SectionType
  name: string
  /** When the app requests the whole list with this id, the response also contains the section's name as the title. */
  cateId: number
  /**
   * The ids of the lessons or columns in the section. The sections `DAILY_AUDIO` and `WEEKLY_NEWS` show the newest
   * lessons instead, and `RANKINGS` the most popular ones.
   */
  ids?: number[]
  /** Only for `SECTION_TYPE.COURSES`: the column that contains the whole list. */
  mainColumnId?: number
  /** Only for `SECTION_TYPE.TEACHERS_CARD`. */
  card?: TeachersCardRecord
}

/** The column that the link "专栏课程" opens. */
const MAIN_COLUMN_ID = 11

/** Returns the content of the home tab. Each database has its own copy, because tests edit the content. */
export const getHomePage = defineTable(() =>
  structuredClone({
    banners,
    menuLinks,
    popups,
    sections,
    /** Whether the app shows the home tab without colors, as on days of mourning. */
    isGray: false,
    mainColumnId: MAIN_COLUMN_ID,
  }),
)

const banners: Banner[] = [
  { bannerLogo: '/static/banner/sleep-1.png', bannerType: BANNER_TYPE.COURSE, bannerArticleId: 2001 },
  { bannerLogo: '/static/banner/food-2.png', bannerType: BANNER_TYPE.COLUMN, bannerArticleId: 12 },
  {
    bannerLogo: '/static/banner/eyes-1.png',
    bannerType: BANNER_TYPE.CUSTOM_PATH,
    bannerCustomPath: '/pages/home/publicLectureDetail/PublicLectureDetail?publicLectureId=5001',
  },
  { bannerLogo: '/static/banner/habit-1.png', bannerType: BANNER_TYPE.DAILY_AUDIO },
  {
    bannerLogo: '/static/banner/camp-1.png',
    bannerType: BANNER_TYPE.CUSTOM_PATH,
    bannerCustomPath: '/pages/profile/landingTraining/LandingTraining?id=81',
  },
  { bannerLogo: '/static/banner/emotion-1.png', bannerType: BANNER_TYPE.SHORT_VIDEO, bannerArticleId: 7003 },
  {
    bannerLogo: '/static/banner/exam-1.png',
    bannerType: BANNER_TYPE.CUSTOM_PATH,
    bannerCustomPath: '/pages/profile/examRegistration/practicalClass/registrationList',
  },
  {
    bannerLogo: '/static/campaign/tasks-banner.png',
    bannerType: BANNER_TYPE.CUSTOM_PATH,
    bannerCustomPath: '/pages/grow/webView/WebView?id=1&type=1&linkUrl=/pages/home/newDayActivity/NewDayActivity',
  },
]

const popups: Popup[] = [
  {
    id: 1,
    image: '/static/tall/reading-1.png',
    jumpUrl: '/pages/home/courseDetail/CourseDetail?courseId=2062&teacher=106',
  },
  { id: 2, image: '/static/tall/family-2.png', jumpUrl: '/pages/profile/vipAndColumnPage/VipAndColumnPage?type=VIP' },
  {
    id: 3,
    image: '/static/tall/food-3.png',
    // Only opened if the phone can't open the mini program.
    jumpUrl: '/pages/home/courseDetail/CourseDetail?courseId=2011&teacher=1',
    jumpType: MINI_PROGRAM_JUMP_TYPE,
    ...PARENTING_ASSISTANT,
  },
]

const sections: Section[] = [
  { type: SECTION_TYPE.DAILY_AUDIO, name: '每天一分钟', cateId: 103 },
  { type: SECTION_TYPE.WEEKLY_NEWS, name: '本周上新', cateId: 108 },
  {
    type: SECTION_TYPE.COURSES,
    name: '今晚就能用的课',
    cateId: 101,
    mainColumnId: MAIN_COLUMN_ID,
    ids: [2001, 2003, 2006],
  },
  { type: SECTION_TYPE.TEACHERS, name: '名师专栏', cateId: 102, ids: [21, 22, 23] },
  { type: SECTION_TYPE.VIDEOS, name: '几十秒的小视频', cateId: 104, ids: [6002, 6003, 6005, 6001] },
  { type: SECTION_TYPE.RANKINGS, name: '这个月，大家都在学', cateId: 106 },
  { type: SECTION_TYPE.ARTICLES, name: '三分钟读完', cateId: 105, ids: [4012, 4007, 4008] },
  { type: SECTION_TYPE.LECTURES, name: '公益讲座', cateId: 107, ids: [5004, 5006] },
  {
    type: SECTION_TYPE.TEACHERS_CARD,
    name: '老师们都在这里',
    cateId: 102, // Opens the same list as the section "名师专栏".
    card: { teacherLogo: '/static/square/talk-1.png', teacherIntroduction: '看病、用眼、写作业，找懂的人问一问' },
  },
]
