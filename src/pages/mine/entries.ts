/** The entries of the "mine" tab, which open other pages. Which entries there are depends on the user's roles. */

import { EXAM_MODE } from '@/apis/records/exams'
import { USER_LEVEL, VIDEO_CHANNEL_FORM_ID, type MemberRecord, type SelfCheckCount } from '@/apis/records/mineTab'
import { getPictureUrl } from '@/config'
import { canShowParentCoachSalesOrder } from '@/features/account/salesOrders'
import { buildLink, type Params } from '@/navigation'
import { toList } from '@/utils/lists'
import { getFirstCharacters } from '@/utils/truncate'
import landingTraining from './assets/landingTraining.svg'
import orderClues from './assets/order-clues.svg'

export type EntryTarget =
  /** `route` is the address of a page with its query, such as `/pages/a/A?id=1`. */
  { kind: 'page'; route: string } | { kind: 'exam'; type: number } | { kind: 'salesOrders' } | { kind: 'videoShare' }

export interface Entry {
  text: string
  /** Without an icon, the entry shows its `count`. */
  icon?: string
  count?: number
  target: EntryTarget
}

/** Everything that determines which entries there are. */
export interface Viewer {
  member: MemberRecord
  token: string
  isIos: boolean
  /** Whether the user is a manager, who sees the sales of the whole company. Other sales staff only see their own. */
  canSeeCompanySales: boolean
  isCoach: boolean
}

const MIN_LEVEL_WITH_FANS = USER_LEVEL.LEARNER
const MAIN_FORM_ID = 1
const MAIN_FORM_PAGE = 'pages/profile/vlCheck/VlCheck'
const OTHER_FORM_PAGE = 'pages/profile/physicalCheck/PhysicalCheck'

/** What fits below an icon of the grid. */
const MAX_FORM_NAME_LENGTH = 4

/** Whether the account belongs to an app store, which reviews the app with it. */
export const isAppStoreReviewer = (member: MemberRecord) => member.isReviewer === 1
export const isSalesStaff = ({ ifMarket }: MemberRecord) => Number(ifMarket) === 1
export const isVolunteer = ({ volunteerStatus }: MemberRecord) => volunteerStatus === 1

export const pageTarget = (path: string, query?: Params): EntryTarget => ({
  kind: 'page',
  route: buildLink(path, query),
})
const getIconUrl = (name: string) => getPictureUrl(`/static/${name}.png`)
const pageEntry = (text: string, icon: string, path: string, query?: Params): Entry => ({
  text,
  icon: getIconUrl(icon),
  target: pageTarget(path, query),
})

/** Removes the entries whose condition isn't met. */
const removeHidden = (entries: Array<Entry | false | undefined>) =>
  entries.filter((entry): entry is Entry => Boolean(entry))

/** The grid at the top, which has no title. */
export function getTopEntries({ member, token, isIos, isCoach }: Viewer): Entry[] {
  const hasBusinessIntroduction =
    member.distributionRights && isSalesStaff(member) && Number(member.businessIntroductionCount) > 0
  return removeHidden([
    pageEntry('作业', 'mine/management_new', 'pages/profile/taskManager/TaskManager'),
    !isAppStoreReviewer(member) && pageEntry('门票', 'mine/entrance_new', 'pages/profile/ticketsManage/TicketsManage'),
    !isAppStoreReviewer(member) &&
      pageEntry('荣誉', 'practical/icon-wall-fame-new', 'pages/practicalUser/wallOfFame/WallOfFame'),
    pageEntry('订单', 'mine/purchase_new', 'pages/profile/buyLog/BuyLog'),
    pageEntry('收藏', 'mine/collect_new', 'pages/profile/collectList/CollectList'),
    pageEntry('设置', 'study/my_icon_setting', 'pages/profile/mySetting/mySetting'),
    isIos && pageEntry('账户', 'mine/amount-money-new', 'pages/profile/recharge/recharge'),
    canShowParentCoachSalesOrder({ token, memberIndex: member }) && {
      text: '订单线索',
      icon: orderClues,
      target: { kind: 'salesOrders' },
    },
    isCoach && pageEntry('训练数据', 'meet/record_data', 'pages/meet/recordData/RecordData'),
    hasBusinessIntroduction && pageEntry('业务简介', 'mine/business-intro', 'pages/profile/businessIntroduction/list'),
  ])
}

/** The grids with a title. A grid without entries is left out. */
export function getRoleGrids(viewer: Viewer) {
  const grids = [
    { title: '帮助人数/自检表', entries: getFanAndSelfCheckEntries(viewer) },
    { title: '实战班/落地训', entries: getSalesEntries(viewer) },
    { title: '证书考试', entries: getExamEntries(viewer) },
  ]
  return grids.filter(({ entries }) => entries.length > 0)
}

/** The entries that take a whole row each. */
export function getRowEntries({ member }: Viewer): Entry[] {
  const isTeamLeader = Number(member.levelId) === USER_LEVEL.TEAM_LEADER
  return isTeamLeader
    ? [{ text: '团队服务海报', target: pageTarget('pages/profile/teamPosterInvite/TeamPosterInvite') }]
    : []
}

function getFanAndSelfCheckEntries({ member }: Viewer): Entry[] {
  const hasFans = (member.levelId ?? 0) >= MIN_LEVEL_WITH_FANS
  if (!hasFans || isAppStoreReviewer(member)) return []
  const canManageShares = isSalesStaff(member) || member.isTeamRecommend
  return removeHidden([
    pageEntry('帮助人数', 'growth/fan_manage', 'pages/grow/fansManage/FansManage'),
    pageEntry('健康豆', 'growth/doudou', 'pages/profile/incomeDetails/IncomeDetails', { rewardType: 0 }),
    canManageShares &&
      pageEntry('分享管理', 'growth/share_manage', 'pages/profile/incomeDetails/IncomeDetails', { rewardType: 1 }),
    ...getSelfCheckEntries(member),
  ])
}

const getSelfCheckEntries = (member: MemberRecord): Entry[] =>
  getSelfCheckForms(member)
    .filter(({ text }) => text) // The server may send forms without a name.
    .map(({ id, text, num, pathName }) => ({
      text,
      count: num,
      // The server sends the entry for sharing the video channel as if it were a form.
      target: id === VIDEO_CHANNEL_FORM_ID ? { kind: 'videoShare' } : { kind: 'page', route: pathName },
    }))

function getSalesEntries({ member, canSeeCompanySales }: Viewer): Entry[] {
  if (!isSalesStaff(member)) return []
  const type = canSeeCompanySales ? 'company' : 'sale'
  return [
    pageEntry('邀请报名', 'mine/inviteApply', 'pages/profile/offlineInvite/OfflineInvite'),
    pageEntry('学员名单', 'mine/studentListIcon', 'pages/profile/practicalStudent/PracticalStudent'),
    pageEntry('实战班业绩', 'mine/achievement', 'pages/profile/achievementSheet/AchievementSheet', { type }),
    {
      text: '落地训业绩',
      icon: landingTraining,
      target: pageTarget('pages/profile/achievementSheet/landingTrainingPerformance', { type }),
    },
  ]
}

function getExamEntries({ member }: Viewer): Entry[] {
  if (!member.isShowExamCert) return []
  return [
    { text: '题库练习', icon: getIconUrl('mine/question-bank'), target: { kind: 'exam', type: EXAM_MODE.PRACTICE } },
    { text: '模拟考试', icon: getIconUrl('mine/practice-test'), target: { kind: 'exam', type: EXAM_MODE.MOCK } },
    { text: '正式考试', icon: getIconUrl('mine/exam'), target: { kind: 'exam', type: EXAM_MODE.FORMAL } },
  ]
}

/**
 * Adds to each of the user's self-check forms the label, the count and the route of its entry. The tab also stores
 * these records for other pages, which rely on the names of the fields, and on the empty `images`.
 */
export const getSelfCheckForms = (member: MemberRecord) =>
  toList(member.selfCheckInfoVOList).map((form, index) => ({
    ...form,
    text: getFirstCharacters(form.name, MAX_FORM_NAME_LENGTH),
    images: '',
    num: form.count ?? 0,
    pathName: getFormRoute(form, index, member),
  }))

function getFormRoute({ id, name }: SelfCheckCount, index: number, { auth, share }: MemberRecord): string {
  // The first form always opens the page of the main form, whatever its id is. Only there, the page has to know whether
  // the user may check friends (`auth`) and invite others (`share`).
  const isFirstForm = index === 0
  if (isFirstForm) return buildLink(MAIN_FORM_PAGE, { auth, share, name })
  return id === MAIN_FORM_ID ? buildLink(MAIN_FORM_PAGE) : buildLink(OTHER_FORM_PAGE, { id })
}
