/** Tests which tools the dashboard offers, its chart, and what stays when it reloads. */

import { describe, expect, test } from 'vitest'
import { getLinks, mergeDashboard, toSectors } from '@/pages/growth/dashboard'

/**
 * The permissions have the server's names:
 * - `auth`: the user may check friends (好友自检表).
 * - `share`: together with `auth`, the user may invite others to a check (邀请检测), and see their fans' checks (粉丝自检).
 * - `isIntegral`: the user is rewarded in health beans. All others are rewarded in money, and see it in 分享管理.
 * - `isTeamRecommend`: the user sees 分享管理 in any case.
 *
 * 粉丝自检 is always the last tool but one.
 */
test.each([
  {
    title: 'a user who may not check friends, and so cannot invite others either',
    permissions: { share: true },
    tools: ['我的自检表', '粉丝管理', '健康豆', '分享管理'],
  },
  {
    title: 'a team recommender who may check friends, but not invite others',
    permissions: { auth: true, isIntegral: true, isTeamRecommend: true },
    tools: ['我的自检表', '好友自检表', '粉丝管理', '健康豆', '分享管理'],
  },
  {
    title: 'a user who may invite others, and is rewarded in money',
    permissions: { auth: true, share: true },
    tools: ['我的自检表', '好友自检表', '邀请检测', '粉丝管理', '健康豆', '粉丝自检', '分享管理'],
  },
  {
    title: 'a user who may invite others, and is rewarded in beans',
    permissions: { auth: true, share: true, isIntegral: true },
    tools: ['我的自检表', '好友自检表', '邀请检测', '粉丝管理', '粉丝自检', '健康豆'],
  },
])('the tools for $title', ({ permissions, tools }) => {
  expect(getLinks(permissions).map(({ name }) => name)).toEqual(tools)
})

test('before the first check, the chart has six equal sectors', () => {
  const sectors = toSectors([])
  expect(sectors).toHaveLength(6)
  expect(sectors[0]).toMatchObject({ tooltip: '毒素:17%', color: '#D68389' })
})

describe('when the dashboard reloads', () => {
  const previous = { auth: true, numInfo: { th: 3 }, recommendUserInfo: { name: '林老师' } }

  test('the counts stay if the response lacks them, but a missing permission is gone', () => {
    const merged = mergeDashboard(previous, {})
    expect(merged.numInfo).toEqual(previous.numInfo)
    expect(merged.auth).toBeUndefined()
  })

  test('the referrer stays if the response contains an empty object, and disappears if the field is missing', () => {
    expect(mergeDashboard(previous, { recommendUserInfo: {} }).recommendUserInfo).toEqual(previous.recommendUserInfo)
    expect(mergeDashboard(previous, {}).recommendUserInfo).toBeUndefined()
  })
})
