import { expect, test } from 'vitest'
import { getVisiblePosts } from '../../server/database/circle/posts'
import { Database } from '../../server/core/database'
import { createApiClient, loadAllRows } from '../support/apiClient'

const HOUR = 3_600_000
/** Tuesday, 7 May 2024 in China. */
const MIDNIGHT = Date.UTC(2024, 4, 6, 16)
const QUICK = { state: 2, timeDifference: -8 * HOUR }

function worldAt(hour = 12) {
  const db = new Database()
  db.now = () => MIDNIGHT + hour * HOUR
  return db
}

test('the first member has plans in all five states', async () => {
  const callApi = createApiClient('main', worldAt())
  const plans = await Promise.all([1, 4, 3, 7, 5].map((planId) => callApi('getPlanDetails', { planId })))
  expect(plans.map((plan) => plan.planButtonState)).toEqual([1, 2, 3, 4, 5])
})

test('a check-in shows in the state, the days, the marks, the ranking and the home tab’s badge', async () => {
  const callApi = createApiClient('main', worldAt())
  const standing = async () => ({
    days: (await callApi('getPlanDetails', { planId: 1 })).accomplishDayNum!,
    drops: (await callApi('getDataRainList')).planRainNum!,
    waiting: (await callApi('getQuickLinkList')).haveUserGoal!.goalCount!,
    marked: (await callApi('getDataDate', { flagDate: MIDNIGHT, type: 1, newType: 2, planId: 1 })).dateList!.includes(
      '2024-05-07',
    ),
  })
  const before = await standing()
  await callApi('submitPlan', { planId: 1, ...QUICK })
  expect(before.marked).toBe(false)
  expect(await standing()).toEqual({
    days: before.days + 1,
    drops: before.drops + 5,
    waiting: before.waiting - 1,
    marked: true,
  })
  await expect(callApi('submitPlan', { planId: 1, ...QUICK })).rejects.toMatchObject({ msg: '今日已打卡' })
  expect((await createApiClient('newUser')('getQuickLinkList')).haveUserGoal).toEqual({ haveGoal: false, goalCount: 0 })
})

test('today follows the phone’s time zone', async () => {
  const callApi = createApiClient('newUser', worldAt(6))
  const planId = await callApi('addOrUpdatePlanInfo', { cateId: 1, signType: 2, signFrequency: 9 })
  // Six in the morning in China is still the evening before in London.
  await callApi('submitPlan', { planId, ...QUICK, timeDifference: -HOUR })
  expect(await callApi('getDataDate', { flagDate: MIDNIGHT, type: 2, newType: 3 })).toEqual({
    dateList: ['2024-05-06'],
  })
  expect((await callApi('getPlanDetails', { planId })).planButtonState).toBe(2)
})

test.each([
  [0, 'submitPlan', { planId: 8, ...QUICK }, { msg: '不在打卡时间段' }],
  [0, 'submitPlan', { planId: 2, ...QUICK }, { msg: '请上传1至9张图片' }],
  [0, 'addPlan', { planId: 3 }, { code: 380018 }],
  [0, 'planUserLogLike', { id: 50_001, type: 0 }, { msg: '您未加入该计划，不支持评论和点赞' }],
  [0, 'planUserLogComment', { id: 30_001, content: '加微信' }, { code: 370042 }],
  [0, 'deletePlan', { planId: 3, userCode: 1001 }, { msg: '不能删除计划创建人' }],
  [1, 'deletePlan', { planId: 3, userCode: 1010 }, { msg: '只有创建人可以删除参与者' }],
  [1, 'addOrUpdatePlanInfo', { planId: 3 }, { msg: '只有创建人可以编辑计划' }],
  [1, 'getPlanDetails', { planId: 1 }, { msg: '计划不存在' }],
  [0, 'submitClock', { id: 2 }, { msg: '不在打卡时间段' }],
  [0, 'submitClock', { id: 3 }, { msg: '今日已打卡' }],
] as const)('member %i is refused %s with %o', async (member, name, fields, refusal) => {
  await expect(createApiClient(member, worldAt())(name, fields)).rejects.toMatchObject(refusal)
})

test('a shared check-in becomes a post, and shielding that takes it out of the log', async () => {
  const db = worldAt(23.99)
  const callApi = createApiClient('main', db)
  const checkIn = (content: string) =>
    callApi('submitPlan', { planId: 3, ...QUICK, state: 1, content, image: 'a.png,b.png' })
  const latest = async () => (await callApi('getPlanLog', { planId: 3, type: 2 }))[0]
  expect(await checkIn('特效药')).toEqual({ state: false, sensitiveWord: ['特效药'] })
  await checkIn('跳完了')
  const post = getVisiblePosts(db).at(-1)!
  expect(post).toMatchObject({ forumId: 14, content: '跳完了', images: ['a.png', 'b.png'], about: { id: 3 } })
  expect(await latest()).toMatchObject({ content: '跳完了', postId: post.postId, adminIdentity: true })
  await callApi('operationPost', { postId: post.postId })
  expect((await latest()).content).not.toBe('跳完了')
})

test('`selectDay` is a day of a personal plan and a month of a shared one', async () => {
  const callApi = createApiClient('main', worldAt())
  const count = async (planId: number, selectDay?: number) =>
    (await loadAllRows((currentPage, pageSize) => callApi('getPlanLog', { planId, selectDay, currentPage, pageSize })))
      .length
  expect(await count(4, MIDNIGHT)).toBe(1)
  expect(await count(3)).toBeGreaterThan(30)
  expect(await count(3, MIDNIGHT)).toBeGreaterThan(4 * (await count(3)))
})

test('a member leaves, and the creator deletes', async () => {
  const db = worldAt()
  const [creator, member] = [createApiClient('customer', db), createApiClient('main', db)]
  await member('deletePlan', { planId: 2 })
  expect(await member('getPlanDetails', { planId: 2 })).toMatchObject({
    planButtonState: 5,
    peopleNum: 2,
    accomplishDayNum: 0,
  })
  await creator('deletePlan', { planId: 2 })
  await expect(member('getPlanDetails', { planId: 2 })).rejects.toMatchObject({ code: 380012 })
})
