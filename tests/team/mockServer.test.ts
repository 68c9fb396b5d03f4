import { beforeEach, describe, expect, test } from 'vitest'
import { ITEM_TYPE } from '@/apis/records/player'
import { Database } from '../../server/core/database'
import { getSeedUser } from '../../server/core/users'
import { getOrders } from '../../server/database/payment/orders'
import { createApiClient } from '../support/apiClient'

/** How the mock server sells team columns, and who can study their courses. */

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
const TEAM_COLUMN = 2
/** The server rejects a purchase with this code. */
const TOO_FEW_COINS = 2
/** The position of this user in the seed data. */
const FRIEND = 12

let db: Database
beforeEach(() => {
  db = new Database()
})

describe('the purchases of the seed data', () => {
  test('have orders with unique ids', () => {
    const allOrders = getOrders(db)
    const teamOrders = allOrders.filter(({ kind }) => kind === 'team')
    for (const { id } of teamOrders) expect(allOrders.filter((order) => order.id === id)).toHaveLength(1)

    const { userId } = getSeedUser(db, 'main')
    expect(teamOrders.filter((order) => order.userId === userId)).toMatchObject([
      { productId: FOOD_COLUMN_ID, state: 'paid', price: 19_900 },
      { productId: SLEEP_COLUMN_ID, state: 'paid', price: 6900 },
    ])
  })

  test.each(['苏禾的家庭厨房小队', '二十一天好眠小队'])(
    'the list of purchases contains the column %s once',
    async (title) => {
      const { resultList = [] } = await createApiClient('main', db)('courseBuyLog')
      expect(resultList.filter((row) => Object.values(row).includes(title))).toHaveLength(1)
    },
  )
})

describe('a user whose access has expired', () => {
  let callApi: ReturnType<typeof createApiClient>
  beforeEach(() => {
    callApi = createApiClient('customer', db, 'I')
  })
  const buyWithCoins = (columnId: number) =>
    callApi('buyRightnow', { teacId: columnId, buyType: TEAM_COLUMN, integral: '0' })

  test('can not study the column', async () => {
    const course = await callApi('getTeamCourseDetail', { courseId: BREAKFAST_COURSE_ID })
    expect(course.courseContent).toBeUndefined()
    const { playInfo } = await callApi('audioPlayNext', { type: ITEM_TYPE.TEAM_COURSE, id: BREAKFAST_COURSE_ID })
    // In spite of its name, `canBuy` says whether the user has bought the column.
    expect(playInfo).toMatchObject({ canBuy: false, audioAddress: '' })
  })

  test('can buy the column again, but only once', async () => {
    await buyWithCoins(FOOD_COLUMN_ID)
    const { payColumnList } = await callApi('getTeamColumnList', { type: 1 })
    expect(payColumnList).toMatchObject([{ columnId: FOOD_COLUMN_ID, surplusDay: 180 }])
    const course = await callApi('getTeamCourseDetail', { courseId: BREAKFAST_COURSE_ID })
    expect(course).toMatchObject({ isPower: true, isGiving: true })
    await expect(buyWithCoins(FOOD_COLUMN_ID)).rejects.toMatchObject({ msg: expect.stringContaining('重复购买') })
  })

  test('can not buy a withdrawn column', async () => {
    await expect(buyWithCoins(WITHDRAWN_COLUMN_ID)).rejects.toMatchObject({ msg: '专栏已下架' })
  })

  test('can not buy a column with too few coins', async () => {
    await buyWithCoins(FOOD_COLUMN_ID)
    await expect(buyWithCoins(SPORT_COLUMN_ID)).rejects.toMatchObject({ code: TOO_FEW_COINS })
  })
})

test('a friend can study only the course that was given to them, and can not give it on', async () => {
  const callAsFriend = createApiClient(FRIEND, db)
  const { userId: givingUserId } = getSeedUser(db, 'main')
  await callAsFriend('teamGivingLesson', { pkId: VEGETABLE_COURSE_ID, givingUserId, orderId: MAIN_ORDER_ID })
  const course = await callAsFriend('getTeamCourseDetail', { courseId: VEGETABLE_COURSE_ID })
  expect(course).toMatchObject({ isPower: true, isGiving: false })
  const column = await callAsFriend('getTeamCourseList', { columnId: FOOD_COLUMN_ID })
  expect(column).toMatchObject({ canBuy: false, stageThemeList: [] })
})
