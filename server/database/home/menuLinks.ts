/** The links that the mock server sends for the menu of the home tab. Field names are the server's. */

import { MENU_LINK_ID, MINI_PROGRAM_LINK_TYPE } from '../../../src/apis/records/home'

/**
 * These fields are spread directly into a menu link and a pop-up, as the last entries of the
 * object literal. The long prefix keeps them from overwriting fields such as `id`, `name` or
 * `type` there, so a new field needs it too.
 */
export interface MiniProgram {
  miniProgramAppId: string
  miniProgramOriginalId: string
  /**
   * Written without a leading slash, as in `pages/index/index`, whereas the `url` of a menu link
   * starts with one.
   */
  miniProgramPagePath: string
  /**
   * Because of this union, `PARENTING_ASSISTANT` needs its type annotation. Without it, TypeScript
   * would widen 'release' to `string`, and the objects that spread the constant would no longer
   * fit their types.
   */
  miniProgramEnvVersion: 'release' | 'develop' | 'trial'
}
/**
 * `Partial` makes each mini program field optional on its own, so the compiler accepts a link with
 * only some of them. Spreading a complete `MiniProgram` guarantees that all four are there. Values
 * have to be plain data, because `getHomePage` copies the links with `structuredClone`, which
 * throws on functions.
 */
interface MenuLink extends Partial<MiniProgram> {
  /**
   * Has to be unique in the menu, but says nothing about the position: the link with the id 61
   * comes before the one with the id 9. Links that have an entry in `MENU_LINK_ID` take their id
   * from there, so that it matches the constant that the app's code defines.
   */
  id: number
  /**
   * Tests look links up by this text, so renaming a link can break them. Some names contain
   * others, such as "健康小目标" and "小目标", so only a comparison of the whole name finds the right
   * link.
   */
  name: string
  icon: string
  /**
   * A page path within the app, which can carry parameters for the page, as in `?activityId=1`.
   */
  url: string
  /**
   * Left out for ordinary links. Only the link to the mini program sets it, to
   * `MINI_PROGRAM_LINK_TYPE`, together with the fields of `MiniProgram`.
   */
  type?: number
}

/** The only mini program on the home tab. A link and a pop-up picture open it. */
export const PARENTING_ASSISTANT: MiniProgram = {
  miniProgramAppId: 'wx-mini-program',
  miniProgramOriginalId: 'gh_mini_program',
  miniProgramPagePath: 'pages/index/index',
  miniProgramEnvVersion: 'release',
}

/** In the order of the menu. A new link can have any id that is neither in this list nor in `MENU_LINK_ID`. */
export const menuLinks: MenuLink[] = [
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
    ...PARENTING_ASSISTANT,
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
