import { POST_LIST_TYPE, type PostListType } from '@/apis/records/circle'
import type { CircleUserProfile } from '@/apis/records/circleUsers'
import type { Params } from '@/navigation'

/** The lists of posts below a user's profile. */
export const POST_LIST_OPTIONS: Array<{ value: PostListType; label: string }> = [
  { value: POST_LIST_TYPE.HOMEWORK, label: '作业' },
  { value: POST_LIST_TYPE.POSTS, label: '帖子' },
]

/** A number in the profile. A tap on it shows one of the lists below the profile, or opens another page. */
export type Counter = { label: string; count: number } & ({ listType: PostListType } | { path: string; query?: Params })

export function getCounters(profile: CircleUserProfile): Counter[] {
  return [
    { label: '帮助人数', count: profile.numberOfHelpers ?? 0, path: 'pages/grow/personFansManage/PersonFansManage' },
    { label: '学分', count: profile.credit ?? 0, path: 'pages/profile/credit/credit' },
    { label: '作业数量', count: profile.homeworkNum ?? 0, listType: POST_LIST_TYPE.HOMEWORK },
    { label: '帖子数量', count: profile.postNum ?? 0, listType: POST_LIST_TYPE.POSTS },
    createTitledCounter('我关注的', profile.myAttentionNum, 'pages/cycle/interestList/InterestList'),
    createTitledCounter('关注我的', profile.attentionMyNum, 'pages/cycle/fansList/FansList'),
    createTipCounter('收到感恩', profile.rewardMyNum),
    createTipCounter('发出感恩', profile.myRewardNum),
  ]
}

/** Creates a counter whose label is also the title of the page that opens. */
const createTitledCounter = (label: string, count: number | undefined, path: string, query?: Params): Counter => ({
  label,
  count: count ?? 0,
  path,
  query: { navigationText: label, ...query },
})

const createTipCounter = (label: string, tipCount = 0) =>
  createTitledCounter(label, tipCount, 'pages/cycle/gratitudeList/GratitudeList', { rewardNum: tipCount })

/**
 * Returns a percentage such as `7%` for 0.07. Multiplying by 100 would give 7.000000000000001, so the number is parsed
 * as `0.07e2` instead. Returns `0%` if there is no number.
 */
export const formatPercentage = (fraction: number | string | undefined) => `${Number(`${fraction}e2`) || 0}%`
