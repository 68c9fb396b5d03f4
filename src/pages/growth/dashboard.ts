/** The rules of the dashboard for health self-checks: its chart, its links, and how it is refreshed. */

import type { DashboardFocusArea, SelfCheckDashboard } from '@/apis/records/selfCheckDashboard'
import type { Sector } from '@/components/ring/ring'
import { ROUTES } from '@/features/selfCheck/routes'
import type { Params } from '@/navigation'

/**
 * A direction (调理的方向) is an area that the user should improve, such as their nutrition. The `colorCode` of the server's
 * records is the position in this list, counted from 1.
 */
const DIRECTIONS = [
  { name: '毒素', color: '#D68389' },
  { name: '营养', color: '#EEB762' },
  { name: '循环', color: '#71C4A8' },
  { name: '体质', color: '#5DA8CA' },
  { name: '内分泌', color: '#B778DB' },
  { name: '免疫', color: '#807DE4' },
]
const UNKNOWN_COLOR = '#B3B8BD'

/** Before the first check, the ring chart has an equal sector for each direction. */
const PLACEHOLDERS: DashboardFocusArea[] = DIRECTIONS.map(({ name }, index) => ({
  name,
  score: 1 / DIRECTIONS.length,
  colorCode: index + 1,
}))

/** Returns the sectors of the ring chart. */
export function toSectors(directions: DashboardFocusArea[]): Sector[] {
  const visibleDirections = directions.length ? directions : PLACEHOLDERS
  return visibleDirections.map(({ name = '', score = 0, colorCode = 0 }) => ({
    name,
    value: score,
    color: DIRECTIONS[colorCode - 1]?.color ?? UNKNOWN_COLOR,
    tooltip: `${name}:${Math.round(score * 100)}%`,
  }))
}

/** A link to another page, in the list at the end of the dashboard. */
export interface DashboardLink {
  name: string
  /** The name of a picture on the picture host. */
  icon: string
  path: string
  query?: Params
}

const INCOME_PAGE = 'pages/profile/incomeDetails/IncomeDetails'

/** `IncomeDetails` shows either the beans or the income from sharing. */
const REWARD_TYPE = { BEANS: 0, SHARING: 1 }

const LINKS = {
  ownChecks: { name: '我的自检表', icon: 'my_check', path: ROUTES.records },
  friends: { name: '好友自检表', icon: 'friend_check', path: ROUTES.friends },
  invite: { name: '邀请检测', icon: 'invite_check', path: ROUTES.invite },
  fans: { name: '粉丝管理', icon: 'fan_manage', path: 'pages/grow/fansManage/FansManage' },
  fanChecks: { name: '粉丝自检', icon: 'fans_check', path: ROUTES.fans },
  beans: { name: '健康豆', icon: 'doudou', path: INCOME_PAGE, query: { rewardType: REWARD_TYPE.BEANS } },
  sharing: { name: '分享管理', icon: 'share_manage', path: INCOME_PAGE, query: { rewardType: REWARD_TYPE.SHARING } },
} satisfies Record<string, DashboardLink>

/** Returns the links that the user may open. */
export function getLinks(dashboard: SelfCheckDashboard): DashboardLink[] {
  const { auth: canCheckFriends, share, isIntegral: isRewardInBeans, isTeamRecommend } = dashboard
  const canInvite = canCheckFriends && share // `share` isn't enough by itself.
  // Users who are rewarded in beans have no income from sharing, unless they also invite others to buy columns.
  const hasSharingIncome = !isRewardInBeans || isTeamRecommend

  const links: DashboardLink[] = [LINKS.ownChecks]
  if (canCheckFriends) links.push(LINKS.friends)
  if (canInvite) links.push(LINKS.invite)
  links.push(LINKS.fans, LINKS.beans)
  if (hasSharingIncome) links.push(LINKS.sharing)
  const lastIndex = links.length - 1
  if (canInvite) links.splice(lastIndex, 0, LINKS.fanChecks) // Just before the last link.
  return links
}

/**
 * Combines a new response with the previous data. If the response lacks the directions or the counts, the previous ones
 * stay.
 *
 * For the referrer, the server has two special values: an empty object means that nothing has changed, and without the
 * field, the user no longer has a referrer.
 */
export function mergeDashboard(previous: SelfCheckDashboard, response: SelfCheckDashboard): SelfCheckDashboard {
  const { reason = previous.reason, numInfo = previous.numInfo, recommendUserInfo } = response
  const isReferrerUnchanged = recommendUserInfo && Object.keys(recommendUserInfo).length === 0
  return {
    ...response,
    reason,
    numInfo,
    recommendUserInfo: isReferrerUnchanged ? previous.recommendUserInfo : recommendUserInfo,
  }
}
