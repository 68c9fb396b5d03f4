/** The home tab of the mock server, as the platform's editors would arrange it. Most field names are the server's. */

import {
  BANNER_TYPE,
  MENU_LINK_ID,
  MINI_PROGRAM_JUMP_TYPE,
  MINI_PROGRAM_LINK_TYPE,
  SECTION_TYPE,
  type BannerType,
  type SectionType,
  type TeachersCardRecord,
} from '../../../src/apis/records/home'
import { defineTable } from '../../core/database'

interface Banner {
  bannerLogo: string
  bannerType: BannerType
  bannerArticleId?: number
  bannerCustomPath?: string
}

interface MiniProgram {
  miniProgramAppId: string
  miniProgramOriginalId: string
  miniProgramPagePath: string
  miniProgramEnvVersion: 'release' | 'develop' | 'trial'
}
interface MenuLink extends Partial<MiniProgram> {
  id: number
  name: string
  icon: string
  url: string
  type?: number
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
  /** The page with the whole list sends this id to get the name of the section as its title. */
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

const parentingAssistant: MiniProgram = {
  miniProgramAppId: 'wx-mini-program',
  miniProgramOriginalId: 'gh_mini_program',
  miniProgramPagePath: 'pages/index/index',
  miniProgramEnvVersion: 'release',
}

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

/**
 * In the order of the menu. The app has rules of its own for the ids in `MENU_LINK_ID`. The other ids only have to be
 * different.
 */
const menuLinks: MenuLink[] = [
  {
    id: MENU_LINK_ID.COURSES,
    name: '专栏课程',
    icon: '/static/icon/column.png',
    url: '/pages/home/curriculum/Curriculum',
  },
  {
    id: 2,
    name: '名师专栏',
    icon: '/static/icon/teacher.png',
    url: '/pages/home/famousTeacherColumn/famousTeacherColumn',
  },
  { id: 3, name: '每天一分钟', icon: '/static/icon/audio.png', url: '/pages/home/dayClassList/dayClassList' },
  {
    id: MENU_LINK_ID.GOALS,
    name: '小目标',
    icon: '/static/icon/target.png',
    url: '/pages/home/smallTarget/SmallTarget',
  },
  {
    id: MENU_LINK_ID.SELF_CHECKS,
    name: '健康自检',
    icon: '/static/icon/health.png',
    url: '/pages/grow/checkList/CheckList',
  },
  {
    id: MENU_LINK_ID.CAMPS,
    name: '训练营',
    icon: '/static/icon/camp.png',
    url: '/pages/home/zarvicTraining/ZarvicTraining',
  },
  {
    id: 61,
    name: '实战班',
    icon: '/static/icon/trophy.png',
    url: '/pages/practicalUser/activityList/ActivityList?strategyId=4',
  },
  { id: 9, name: '兑换坊', icon: '/static/icon/shop.png', url: '/pages/shop/Shop' },
  { id: 5, name: '图文', icon: '/static/icon/article.png', url: '/pages/home/imageAndTextList/imageAndTextList' },
  { id: 8, name: '视频', icon: '/static/icon/film.png', url: '/pages/home/videoList/newVideoList' },
  { id: 6, name: '公益讲座', icon: '/static/icon/volunteer.png', url: '/pages/home/publicLecture/PublicLecture' },
  {
    id: MENU_LINK_ID.INTERACTIVE_LEARNING,
    name: '互动学习',
    icon: '/static/icon/book.png',
    url: '/pages/home/mutualLearningList/MutualLearningList',
  },
  {
    id: 12,
    name: '育儿助手',
    icon: '/static/icon/idea.png',
    url: '',
    type: MINI_PROGRAM_LINK_TYPE,
    ...parentingAssistant,
  },
  { id: 21, name: 'Zarvic课堂', icon: '/static/icon/gift.png', url: '/pages/home/healthPackage/HealthPackage' },
  { id: 22, name: '成长营', icon: '/static/icon/grow.png', url: '/pages/home/childrenPage/ChildrenPage' },
  { id: 23, name: '往期视频', icon: '/static/icon/archive.png', url: '/pages/home/videoList/videoList' },
  {
    id: 81,
    name: '线下实训营',
    icon: '/static/icon/ticket.png',
    url: '/pages/profile/trainingCampList/TrainingCampList',
  },
  { id: 82, name: 'AI短视频', icon: '/static/icon/video.png', url: '/pages/profile/aiShortVideoList/AIShortVideoList' },
  { id: 71, name: '直播间', icon: '/static/icon/live.png', url: '/pages/live/entry' },
  { id: 72, name: '直播答疑', icon: '/static/icon/chat.png', url: '/pages/home/live/Live?id=1' },
  { id: 51, name: '饮食', icon: '/static/icon/diet.png', url: '/pages/dietPlan/dietHome/DietHome' },
  { id: 52, name: '健康小目标', icon: '/static/icon/goal.png', url: '/pages/home/addTarget/AddTarget' },
  {
    id: 53,
    name: '喝水排行',
    icon: '/static/icon/water.png',
    url: '/pages/home/targetRankeDetail/TargetRankeDetail?id=1&title=喝够八杯水',
  },
  { id: 151, name: '团队服务', icon: '/static/icon/team.png', url: '/pages/team/teamService/TeamService' },
  { id: 152, name: '团队专栏', icon: '/static/icon/book.png', url: '/pages/team/teamNoPay/TeamNoPay' },
  {
    id: 161,
    name: '做任务抽奖',
    icon: '/static/icon/prize.png',
    url: '/pages/home/newDayActivity/NewDayActivity?activityId=1',
  },
  {
    id: 162,
    name: '猜灯谜',
    icon: '/static/campaign/lantern.png',
    url: '/pages/grow/lanternFestival/LanternFestival?activityId=11',
  },
  {
    id: 163,
    name: '故事评选',
    icon: '/static/icon/music.png',
    url: '/pages/home/lectureTrain/LectureTrain?activityId=31',
  },
  { id: 164, name: '年度报告', icon: '/static/icon/statistic.png', url: '/pages/home/annualReport/AnnualReport' },
  { id: 165, name: '商品溯源', icon: '/static/icon/shield.png', url: '/pages/home/security/Security' },
  {
    id: 166,
    name: '发布礼',
    icon: '/static/campaign/ribbon.png',
    url: '/pages/home/releaseEvent/ReleaseEvent?activityId=41&shareCode=spring',
  },
  { id: 13, name: '更多', icon: '/static/icon/more.png', url: '/pages/home/menu/Menu' },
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
    ...parentingAssistant,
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

/** The content of the home tab. Each database has its own copy, because tests edit the content. */
export const getHomePage = defineTable(() =>
  structuredClone({
    banners,
    menuLinks,
    popups,
    sections,
    /** On days of mourning, the app shows the home tab without colors. */
    isGray: false,
    mainColumnId: MAIN_COLUMN_ID,
  }),
)
