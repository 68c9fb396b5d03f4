/** Tests which tools the dashboard offers, its chart, and what stays when it reloads. */

import { describe, expect, test } from 'vitest'
import { getLinks, mergeDashboard, toSectors } from '@/pages/growth/dashboard'

const TOOL = {
  OWN_CHECKS: '我的自检表',
  FRIENDS_CHECKS: '好友自检表',
  INVITE: '邀请检测',
  FANS: '粉丝管理',
  FANS_CHECKS: '粉丝自检',
  BEANS: '健康豆',
  EARNINGS: '分享管理',
}

/**
 * The permissions have the server's names:
 * - `auth`: the user may check friends.
 * - `share`: together with `auth`, the user may invite others to a check, and see their fans' checks.
 * - `isIntegral`: the user is rewarded in health beans only, and has no earnings. All others have both.
 * - `isTeamRecommend`: the user has earnings in any case.
 */
test.each([
  {
    title: 'a user who may not check friends, and so cannot invite others either',
    permissions: { share: true },
    tools: [TOOL.OWN_CHECKS, TOOL.FANS, TOOL.BEANS, TOOL.EARNINGS],
  },
  {
    title: 'a team recommender who may check friends, but not invite others',
    permissions: { auth: true, isIntegral: true, isTeamRecommend: true },
    tools: [TOOL.OWN_CHECKS, TOOL.FRIENDS_CHECKS, TOOL.FANS, TOOL.BEANS, TOOL.EARNINGS],
  },
  {
    title: 'a user who may invite others, and is rewarded in money',
    permissions: { auth: true, share: true },
    tools: [TOOL.OWN_CHECKS, TOOL.FRIENDS_CHECKS, TOOL.INVITE, TOOL.FANS, TOOL.BEANS, TOOL.FANS_CHECKS, TOOL.EARNINGS],
  },
  {
    title: 'a user who may invite others, and is rewarded in beans',
    permissions: { auth: true, share: true, isIntegral: true },
    tools: [TOOL.OWN_CHECKS, TOOL.FRIENDS_CHECKS, TOOL.INVITE, TOOL.FANS, TOOL.FANS_CHECKS, TOOL.BEANS],
  },
])('the dashboard has the right tools for $title', ({ permissions, tools }) => {
  expect(getLinks(permissions).map(({ name }) => name)).toEqual(tools)
})

test('before the first check, the chart has six equal sectors', () => {
  const sectors = toSectors([])
  expect(sectors.map(({ tooltip }) => tooltip)).toEqual([
    '毒素:17%',
    '营养:17%',
    '循环:17%',
    '体质:17%',
    '内分泌:17%',
    '免疫:17%',
  ])
  expect(sectors[0].color).toBe('#D68389')
})

describe('when the dashboard reloads', () => {
  const previous = { auth: true, numInfo: { th: 3 }, recommendUserInfo: { name: '林老师' } }

  test('counts that the response lacks are kept, but permissions that it lacks are revoked', () => {
    const merged = mergeDashboard(previous, {})
    expect(merged.numInfo).toEqual(previous.numInfo)
    expect(merged.auth).toBeUndefined()
  })

  // Without the field, the user no longer has a referrer.
  test('the referrer stays if the response contains an empty object, and disappears if the field is missing', () => {
    expect(mergeDashboard(previous, { recommendUserInfo: {} }).recommendUserInfo).toEqual(previous.recommendUserInfo)
    expect(mergeDashboard(previous, {}).recommendUserInfo).toBeUndefined()
  })
})
