import type { CircleUserProfile } from '@/apis/records/circle'
import type { Params } from '@/navigation'
import { LIST, type ListType } from '@/services/posts/own'

/** The profile's `submit`. */
export const VIEWER = { SELF: -1, FOLLOWS: 1 } as const

export const LISTS: Array<{ value: ListType; label: string }> = [
  { value: LIST.HOMEWORK, label: '作业' },
  { value: LIST.POSTS, label: '帖子' },
]

/** A counter leads to one of the page's own lists, or to another page. */
export type Counter = { label: string; count: number } & ({ list: ListType } | { path: string; query?: Params })

export function countersOf(profile: CircleUserProfile): Counter[] {
  const named = (label: string, count: number, path: string, more?: Params) => ({
    label,
    count,
    path,
    query: { navigationText: label, ...more },
  })
  const thanks = (label: string, rewardNum = 0) =>
    named(label, rewardNum, 'pages/cycle/gratitudeList/GratitudeList', { rewardNum })
  return [
    { label: '帮助人数', count: profile.numberOfHelpers ?? 0, path: 'pages/grow/personFansManage/PersonFansManage' },
    { label: '学分', count: profile.credit ?? 0, path: 'pages/profile/credit/credit' },
    { label: '作业数量', count: profile.homeworkNum ?? 0, list: LIST.HOMEWORK },
    { label: '帖子数量', count: profile.postNum ?? 0, list: LIST.POSTS },
    named('我关注的', profile.myAttentionNum ?? 0, 'pages/cycle/interestList/InterestList'),
    named('关注我的', profile.attentionMyNum ?? 0, 'pages/cycle/fansList/FansList'),
    thanks('收到感恩', profile.rewardMyNum),
    thanks('发出感恩', profile.myRewardNum),
  ]
}

/** The point is moved, since 0.07 times 100 is not quite 7. */
export const percentOf = (fraction: number | string | undefined) => `${Number(`${fraction}e2`) || 0}%`
