import { POST_LIST_TYPE, type PostListType } from '@/apis/records/circle'
import type { CircleUserProfile } from '@/apis/records/circleUsers'
import type { Params } from '@/navigation'

/** The lists of posts below a user's profile. */
export const POST_LIST_OPTIONS: Array<{ value: PostListType; label: string }> = [
  { value: POST_LIST_TYPE.HOMEWORK, label: '作业' },
  { value: POST_LIST_TYPE.POSTS, label: '帖子' },
]

interface LabeledCount {
  label: string
  count: number
}

/** A tap shows one of the lists below the profile. */
interface ListStat extends LabeledCount {
  listType: PostListType
}

/** A tap opens another page. */
interface PageStat extends LabeledCount {
  path: string
  /** The page also gets the id of the user. */
  query?: Params
}

/** A number in the profile, such as how many posts the user has written. */
export type ProfileStat = ListStat | PageStat

export function getProfileStats(profile: CircleUserProfile): ProfileStat[] {
  return [
    { label: '帮助人数', count: profile.numberOfHelpers ?? 0, path: 'pages/grow/personFansManage/PersonFansManage' },
    { label: '学分', count: profile.credit ?? 0, path: 'pages/profile/credit/credit' },
    { label: '作业数量', count: profile.homeworkNum ?? 0, listType: POST_LIST_TYPE.HOMEWORK },
    { label: '帖子数量', count: profile.postNum ?? 0, listType: POST_LIST_TYPE.POSTS },
    createTitledStat('我关注的', profile.myAttentionNum, 'pages/cycle/interestList/InterestList'),
    createTitledStat('关注我的', profile.attentionMyNum, 'pages/cycle/fansList/FansList'),
    createTipStat('收到感恩', profile.rewardMyNum),
    createTipStat('发出感恩', profile.myRewardNum),
  ]
}

/** Creates a number that opens another page, which shows the label as its title. */
const createTitledStat = (label: string, count: number | undefined, path: string, query?: Params): PageStat => ({
  label,
  count: count ?? 0,
  path,
  query: { navigationText: label, ...query },
})

/**
 * Creates a number of tips, which the server calls "rewards" or "gratitude". The page shows `rewardNum` above its list.
 */
const createTipStat = (label: string, tipCount = 0) =>
  createTitledStat(label, tipCount, 'pages/cycle/gratitudeList/GratitudeList', { rewardNum: tipCount })

/**
 * Returns a percentage such as `7%` for 0.07. Multiplying by 100 would give 7.000000000000001, so the number is parsed
 * as `0.07e2` instead. Returns `0%` if there is no number.
 */
export const formatPercentage = (fraction: number | string | undefined) => `${Number(`${fraction}e2`) || 0}%`
