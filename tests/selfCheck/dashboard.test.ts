import { describe, expect, test } from 'vitest'
import { getTools, mergeDashboard, toSectors } from '@/pages/growth/dashboard'

/**
 * The names of the permissions are the server's. With `auth`, the user may check friends. With `share`, the user may
 * invite others to a check. With `isIntegral`, the user earns beans instead of money.
 */
test.each([
  {
    title: 'a user who may not check friends',
    permissions: { share: true },
    tools: ['我的自检表', '粉丝管理', '健康豆', '分享管理'],
  },
  {
    title: 'a team recommender who may check friends, but not invite others',
    permissions: { auth: true, isIntegral: true, isTeamRecommend: true },
    tools: ['我的自检表', '好友自检表', '粉丝管理', '健康豆', '分享管理'],
  },
  {
    title: 'a user who earns money, and may invite others',
    permissions: { auth: true, share: true },
    tools: ['我的自检表', '好友自检表', '邀请检测', '粉丝管理', '健康豆', '粉丝自检', '分享管理'],
  },
  {
    title: 'a user who earns beans, and may invite others',
    permissions: { auth: true, share: true, isIntegral: true },
    tools: ['我的自检表', '好友自检表', '邀请检测', '粉丝管理', '粉丝自检', '健康豆'],
  },
])('the tools for $title', ({ permissions, tools }) => {
  expect(getTools(permissions).map(({ name }) => name)).toEqual(tools)
})

test('before the first check, the chart has placeholders', () => {
  expect(toSectors([])[0]).toMatchObject({ tip: '毒素:17%', color: '#D68389' })
})

describe('when the dashboard reloads', () => {
  const previous = { auth: true, numInfo: { th: 3 }, recommendUserInfo: { name: '林老师' } }

  test('the counts stay if the response lacks them, and the referrer stays if it is an empty object', () => {
    const merged = mergeDashboard(previous, { recommendUserInfo: {} })
    expect(merged).toEqual({ numInfo: previous.numInfo, recommendUserInfo: previous.recommendUserInfo })
  })

  test('the referrer disappears if the response lacks it', () => {
    expect(mergeDashboard(previous, {}).recommendUserInfo).toBeUndefined()
  })
})
