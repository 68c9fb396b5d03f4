/** How the mock server sells team columns, and who can study their courses. */

import { beforeEach, describe, expect, test } from 'vitest'
import { ITEM_TYPE } from '@/apis/records/player'
import { Database } from '../../server/core/database'
import { getSeedUser } from '../../server/core/users'
import { getOrders } from '../../server/database/payment/orders'
import { createApiClient } from '../support/apiClient'

const FOOD_COLUMN_ID = 31
const SPORT_COLUMN_ID = 32
const WITHDRAWN_COLUMN_ID = 33
const SLEEP_COLUMN_ID = 34

/** Two courses of the food column. */
const BREAKFAST_COURSE_ID = 7102
const VEGETABLE_COURSE_ID = 7103

/** The order with which the user `main` has bought the food column. */
const MAIN_ORDER_ID = 31_001

/** The value of `buyType` for the purchase of a team column. */
const TEAM_COLUMN_BUY_TYPE = 2

/** The value of `type` with which the list contains only the columns that the user has bought. */
const BOUGHT_ONLY = 1

/** The code of the response if the user has too few coins. */
const TOO_FEW_COINS = 2

/** The position in the seed data of a user who has bought no team column. */
const FRIEND_INDEX = 12

/** The app sends this with each request. */
const IOS = 'I'

let db: Database

/** Calls the API as a user whose access to the food column has expired. On iOS, this user pays with coins. */
let callAsCustomer: ReturnType<typeof createApiClient>
beforeEach(() => {
  db = new Database()
  callAsCustomer = createApiClient('customer', db, IOS)
})
const buyWithCoins = (columnId: number) =>
  callAsCustomer('buyRightnow', { teacId: columnId, buyType: TEAM_COLUMN_BUY_TYPE, integral: '0' })

describe('the orders of the seed data', () => {
  test('all orders have unique ids', () => {
    const ids = getOrders(db).map(({ id }) => id)
    expect(new Set(ids).size).toBe(ids.length)
  })

  test('the main user has bought two team columns', () => {
    const { userId } = getSeedUser(db, 'main')
    expect(getOrders(db).filter((order) => order.kind === 'team' && order.userId === userId)).toMatchObject([
      { productId: FOOD_COLUMN_ID, state: 'paid', price: 19_900 },
      { productId: SLEEP_COLUMN_ID, state: 'paid', price: 6900 },
    ])
  })

  test.each(['苏禾的家庭厨房小队', '二十一天好眠小队'])(
    "the main user's list of purchases contains the column %s once",
    async (columnTitle) => {
      const callAsMain = createApiClient('main', db)
      const { resultList = [] } = await callAsMain('courseBuyLog')
      expect(resultList.filter(({ title }) => title === columnTitle)).toHaveLength(1)
    },
  )
})

describe('a user whose access has expired', () => {
  test('the user cannot study the column', async () => {
    const course = await callAsCustomer('getTeamCourseDetail', { courseId: BREAKFAST_COURSE_ID })
    expect(course.courseContent).toBeUndefined()
    const { playInfo } = await callAsCustomer('audioPlayNext', {
      type: ITEM_TYPE.TEAM_COURSE,
      id: BREAKFAST_COURSE_ID,
    })
    // In spite of its name, `canBuy` says whether the user has access to the course.
    expect(playInfo).toMatchObject({ canBuy: false, audioAddress: '' })
  })

  test('the user can buy the column again, but only once', async () => {
    await buyWithCoins(FOOD_COLUMN_ID)
    const { payColumnList } = await callAsCustomer('getTeamColumnList', { type: BOUGHT_ONLY })
    expect(payColumnList).toMatchObject([{ columnId: FOOD_COLUMN_ID, surplusDay: 180 }])
    const course = await callAsCustomer('getTeamCourseDetail', { courseId: BREAKFAST_COURSE_ID })
    expect(course).toMatchObject({ isPower: true, isGiving: true })
    await expect(buyWithCoins(FOOD_COLUMN_ID)).rejects.toMatchObject({ msg: expect.stringContaining('重复购买') })
  })
})

describe('purchases with coins', () => {
  test('a withdrawn column cannot be bought', async () => {
    await expect(buyWithCoins(WITHDRAWN_COLUMN_ID)).rejects.toMatchObject({ msg: '专栏已下架' })
  })

  test('a user with too few coins cannot buy a column', async () => {
    getSeedUser(db, 'customer').coins = 0
    await expect(buyWithCoins(SPORT_COLUMN_ID)).rejects.toMatchObject({ code: TOO_FEW_COINS })
  })
})

test('a friend can study only the course that was given to them, and cannot pass it on', async () => {
  const callAsFriend = createApiClient(FRIEND_INDEX, db)
  const { userId: givingUserId } = getSeedUser(db, 'main')
  await callAsFriend('teamGivingLesson', { pkId: VEGETABLE_COURSE_ID, givingUserId, orderId: MAIN_ORDER_ID })
  const givenCourse = await callAsFriend('getTeamCourseDetail', { courseId: VEGETABLE_COURSE_ID })
  expect(givenCourse).toMatchObject({ isPower: true, isGiving: false })
  const otherCourse = await callAsFriend('getTeamCourseDetail', { courseId: BREAKFAST_COURSE_ID })
  expect(otherCourse.isPower).toBe(false)
  const column = await callAsFriend('getTeamCourseList', { columnId: FOOD_COLUMN_ID })
  expect(column).toMatchObject({ canBuy: false, stageThemeList: [] })
})
