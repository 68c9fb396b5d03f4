import type { MemberRecord, SelfCheckCount } from '@/apis/records/account'
import { picture } from '@/config'
import { canShowParentCoachSalesOrder } from '@/features/account/salesOrders'
import { EXAM_MODE } from '@/apis/records/exams'
import { queryOf, routeText } from '@/navigation'
import { firstLetters } from '@/utils/shorten'
import landingTraining from './assets/landingTraining.svg'
import orderClues from './assets/order-clues.svg'

/** Where the mine tab leads, and for whom. */

export type Target =
  { kind: 'page'; route: string } | { kind: 'exam'; type: number } | { kind: 'salesOrders' } | { kind: 'videoShare' }

export interface Entry {
  text: string
  /** Without one the count stands in its place. */
  icon?: string
  count?: number
  target: Target
}

/** Everything that decides which entries there are. */
export interface Viewer {
  member: MemberRecord
  token: string
  ios: boolean
  seesCompany: boolean
  coaches: boolean
}

const TEAM_LEADER = 25
const FIRST_LEVEL_WITH_FANS = 3
const MAIN_FORM = 1
/** The server sends the way to the video channel among the self-check forms. */
const VIDEO_SHARE_FORM = 9999

const hosted = (name: string) => picture(`/static/${name}.png`)
export const page = (route: string): Target => ({ kind: 'page', route: `/pages/${route}` })
const entry = (text: string, icon: string, route: string): Entry => ({ text, icon: hosted(icon), target: page(route) })
const shown = (entries: Array<Entry | false | undefined>) =>
  entries.filter((one): one is Entry => Boolean(one && one.text))

export const reviews = ({ isReviewer }: MemberRecord) => isReviewer === 1
export const sells = ({ ifMarket }: MemberRecord) => Number(ifMarket) === 1

export function topEntries({ member, token, ios, coaches }: Viewer): Entry[] {
  const introduces = member.distributionRights && sells(member) && Number(member.businessIntroductionCount) > 0
  return shown([
    entry('作业', 'mine/management_new', 'profile/taskManager/TaskManager'),
    !reviews(member) && entry('门票', 'mine/entrance_new', 'profile/ticketsManage/TicketsManage'),
    !reviews(member) && entry('荣誉', 'practical/icon-wall-fame-new', 'practicalUser/wallOfFame/WallOfFame'),
    entry('订单', 'mine/purchase_new', 'profile/buyLog/BuyLog'),
    entry('收藏', 'mine/collect_new', 'profile/collectList/CollectList'),
    entry('设置', 'study/my_icon_setting', 'profile/mySetting/mySetting'),
    ios && entry('账户', 'mine/amount-money-new', 'profile/recharge/recharge'),
    canShowParentCoachSalesOrder({ token, memberIndex: member }) && {
      text: '订单线索',
      icon: orderClues,
      target: { kind: 'salesOrders' },
    },
    coaches && entry('训练数据', 'meet/record_data', 'meet/recordData/RecordData'),
    introduces && entry('业务简介', 'mine/business-intro', 'profile/businessIntroduction/list'),
  ])
}

/** The first form opens as the main one, whatever its id. */
function formRoute({ id, name }: SelfCheckCount, place: number, { auth, share }: MemberRecord): string {
  const path = 'pages/profile/vlCheck/VlCheck'
  if (place === 0) return routeText({ path, query: queryOf({ auth, share, name }) })
  return id === MAIN_FORM ? `/${path}` : `/pages/profile/physicalCheck/PhysicalCheck?id=${id}`
}

export const formsOf = (member: MemberRecord) =>
  (member.selfCheckInfoVOList ?? []).map((form, place) => ({
    ...form,
    text: firstLetters(form.name, 4),
    images: '',
    num: form.count ?? 0,
    pathName: formRoute(form, place, member),
  }))

function helpingEntries({ member }: Viewer): Entry[] {
  if ((member.levelId ?? 0) < FIRST_LEVEL_WITH_FANS || reviews(member)) return []
  return shown([
    entry('帮助人数', 'growth/fan_manage', 'grow/fansManage/FansManage'),
    entry('健康豆', 'growth/doudou', 'profile/incomeDetails/IncomeDetails?rewardType=0'),
    (sells(member) || member.isTeamRecommend) &&
      entry('分享管理', 'growth/share_manage', 'profile/incomeDetails/IncomeDetails?rewardType=1'),
    ...formsOf(member).map(({ id, text, num, pathName }): Entry => ({
      text,
      count: num,
      target: id === VIDEO_SHARE_FORM ? { kind: 'videoShare' } : { kind: 'page', route: pathName },
    })),
  ])
}

function salesEntries({ member, seesCompany }: Viewer): Entry[] {
  if (!sells(member)) return []
  const type = seesCompany ? 'company' : 'sale'
  return [
    entry('邀请报名', 'mine/inviteApply', 'profile/offlineInvite/OfflineInvite'),
    entry('学员名单', 'mine/studentListIcon', 'profile/practicalStudent/PracticalStudent'),
    entry('实战班业绩', 'mine/achievement', `profile/achievementSheet/AchievementSheet?type=${type}`),
    {
      text: '落地训业绩',
      icon: landingTraining,
      target: page(`profile/achievementSheet/landingTrainingPerformance?type=${type}`),
    },
  ]
}

const EXAM_ENTRIES: Entry[] = [
  { text: '题库练习', icon: hosted('mine/question-bank'), target: { kind: 'exam', type: EXAM_MODE.PRACTICE } },
  { text: '模拟考试', icon: hosted('mine/practice-test'), target: { kind: 'exam', type: EXAM_MODE.MOCK } },
  { text: '正式考试', icon: hosted('mine/exam'), target: { kind: 'exam', type: EXAM_MODE.FORMAL } },
]

export const roleGrids = (viewer: Viewer) =>
  [
    { title: '帮助人数/自检表', entries: helpingEntries(viewer) },
    { title: '实战班/落地训', entries: salesEntries(viewer) },
    { title: '证书考试', entries: viewer.member.isShowExamCert ? EXAM_ENTRIES : [] },
  ].filter(({ entries }) => entries.length)

export const rowEntries = ({ member }: Viewer): Entry[] =>
  Number(member.levelId) === TEAM_LEADER
    ? [{ text: '团队服务海报', target: page('profile/teamPosterInvite/TeamPosterInvite') }]
    : []
