import { expect, test } from 'vitest'
import { Database } from '../../server/core/database'
import { getAllOrders } from '../../server/database/payment/orders'
import { createApiClient } from '../support/apiClient'

test('seeded ownership stands in the order book, under ids of its own', () => {
  const all = getAllOrders(new Database())
  const team = all.filter(({ kind }) => kind === 'team')
  expect(team.filter(({ userId }) => userId === 1001)).toMatchObject([
    { subject: 31, state: 'paid', price: 19_900 },
    { subject: 34, state: 'paid', price: 6900 },
  ])
  for (const { id } of team) expect(all.filter((one) => one.id === id)).toHaveLength(1)
})

test('a column that has run out is closed until it is bought again, and is sold once', async () => {
  const callApi = createApiClient('customer', new Database(), 'I')
  const buy = (teacId: number) => callApi('buyRightnow', { teacId, buyType: 2, integral: '0' })
  expect((await callApi('getTeamCourseDetail', { courseId: 7102 })).courseContent).toBeUndefined()
  expect((await callApi('audioPlayNext', { type: 16, id: 7102 })).playInfo).toMatchObject({
    canBuy: false,
    audioAddress: '',
  })

  await buy(31)
  expect((await callApi('getTeamColumnList', { type: 1 })).payColumnList).toMatchObject([
    { columnId: 31, surplusDay: 180 },
  ])
  expect(await callApi('getTeamCourseDetail', { courseId: 7102 })).toMatchObject({ isPower: true, isGiving: true })
  await expect(buy(31)).rejects.toMatchObject({ msg: expect.stringContaining('重复购买') })
  await expect(buy(33)).rejects.toMatchObject({ msg: '专栏已下架' })
  await expect(buy(32)).rejects.toMatchObject({ code: 2 })
})

test('a gift opens its course alone, and can’t be given on', async () => {
  const callApi = createApiClient(12)
  await callApi('teamGivingLesson', { pkId: 7103, givingUserId: 1001, orderId: 31_001 })
  expect(await callApi('getTeamCourseDetail', { courseId: 7103 })).toMatchObject({ isPower: true, isGiving: false })
  expect(await callApi('getTeamCourseList', { columnId: 31 })).toMatchObject({ canBuy: false, stageThemeList: [] })
})

test('the purchase log shows each owned column once', async () => {
  const { resultList = [] } = await createApiClient('main')('courseBuyLog')
  for (const title of ['苏禾的家庭厨房小队', '二十一天好眠小队'])
    expect(resultList.filter((row) => Object.values(row).includes(title))).toHaveLength(1)
})
