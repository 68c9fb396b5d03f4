import type { GrowReason, GrowUpIndex } from '@/apis/records/selfCheck'
import type { Sector } from '@/components/ring/ring'
import { ROUTES } from '@/features/selfCheck/routes'
import type { Params } from '@/navigation'

/** What the user should improve. The server numbers these directions by `colorCode`, from 1. */
const DIRECTIONS = [
  { name: '毒素', color: '#D68389' },
  { name: '营养', color: '#EEB762' },
  { name: '循环', color: '#71C4A8' },
  { name: '体质', color: '#5DA8CA' },
  { name: '内分泌', color: '#B778DB' },
  { name: '免疫', color: '#807DE4' },
]
const UNKNOWN_COLOUR = '#B3B8BD'

/** Shown before the first check: six equal sectors. */
const PLACEHOLDERS: GrowReason[] = DIRECTIONS.map(({ name }, index) => ({ name, score: 0.167, colorCode: index + 1 }))

export const toSectors = (reasons: GrowReason[]): Sector[] =>
  (reasons.length ? reasons : PLACEHOLDERS).map(({ name = '', score = 0, colorCode = 0 }) => ({
    name,
    value: score,
    color: DIRECTIONS[colorCode - 1]?.color ?? UNKNOWN_COLOUR,
    tip: `${name}:${Math.round(score * 100)}%`,
  }))

/** An entry in the list below the dashboard. */
interface Tool {
  name: string
  icon: string
  path: string
  query?: Params
}

const INCOME_PAGE = 'pages/profile/incomeDetails/IncomeDetails'
const TOOLS = {
  ownChecks: { name: '我的自检表', icon: 'my_check', path: ROUTES.records },
  friends: { name: '好友自检表', icon: 'friend_check', path: ROUTES.friends },
  invite: { name: '邀请检测', icon: 'invite_check', path: ROUTES.invite },
  fans: { name: '粉丝管理', icon: 'fan_manage', path: 'pages/grow/fansManage/FansManage' },
  fanChecks: { name: '粉丝自检', icon: 'fans_check', path: ROUTES.fans },
  beans: { name: '健康豆', icon: 'doudou', path: INCOME_PAGE, query: { rewardType: 0 } },
  sharing: { name: '分享管理', icon: 'share_manage', path: INCOME_PAGE, query: { rewardType: 1 } },
} satisfies Record<string, Tool>

/** The tools that the user's rights allow. The fans' checks come second to last. */
export function getTools({ auth, share, isIntegral, isTeamRecommend }: GrowUpIndex): Tool[] {
  const tools: Tool[] = [TOOLS.ownChecks]
  if (auth) tools.push(TOOLS.friends)
  if (auth && share) tools.push(TOOLS.invite)
  tools.push(TOOLS.fans, TOOLS.beans)
  if (!isIntegral || isTeamRecommend) tools.push(TOOLS.sharing)
  if (auth && share) tools.splice(-1, 0, TOOLS.fanChecks)
  return tools
}

/**
 * Combines a new response with the previous data. Directions and counts stay if the response leaves them out. The referrer
 * stays if the response has an empty object in its place; without that, there is no referrer any more.
 */
export function mergeDashboard(previous: GrowUpIndex, response: GrowUpIndex): GrowUpIndex {
  const { reason = previous.reason, numInfo = previous.numInfo, recommendUserInfo } = response
  const isReferrerEmpty = recommendUserInfo && !Object.keys(recommendUserInfo).length
  return {
    ...response,
    reason,
    numInfo,
    recommendUserInfo: isReferrerEmpty ? previous.recommendUserInfo : recommendUserInfo,
  }
}
