/*
 * Calls the endpoints of the mock server directly, without a page, and checks lists, video status,
 * packages, gifts and orders from posters. A client acts for a guest or for a member, who is named
 * by key or by place in the seed data. Where one request must see what another has changed, the
 * test creates a database and hands it to its clients.
 */
import { expect, test } from 'vitest'
import { Database } from '../../server/core/database'
import { orders, payOrder } from '../../server/database/payment/orders'
import { createApiClient } from '../support/apiClient'

/**
 * Matches a part of the message, so the table of refused claims needs just the words that tell one
 * reason from another.
 */
const refused = (msg: string) => ({ msg: expect.stringContaining(msg) })

test('lists are filtered, turned round, searched and cut into pages, also for a guest', async () => {
  const callApi = createApiClient('guest')
  const audio = async (fields: object) =>
    (await callApi('getAudioList', { pageSize: 20, ...fields })).audioList!.map(({ audioId }) => audioId)
  // Two pages of 20 must hold the whole list. The comparison below takes the end of this array as
  // the oldest lessons.
  const newest = [...(await audio({ order: 'desc' })), ...(await audio({ order: 'desc', currentPage: 2 }))]
  expect(await audio({ order: 'asc' })).toEqual([...newest].reverse().slice(0, 20))
  expect(await audio({ categoryId: 5 })).toContain(3002)
  expect(await audio({ categoryId: 5 })).not.toContain(3001)
  expect(await callApi('getVideoList', { videoName: '彩虹 ' })).toMatchObject({
    total: 1,
    videoList: [{ videoId: 6002 }],
  })
})

test("the week's filters share all its rows out among themselves", async () => {
  const callApi = createApiClient('guest')
  const count = async (fields: object) => (await callApi('getWeeklyUpdates', { ...fields })).count!
  const parts = await Promise.all(
    (await callApi('getWeeklyUpdatesScreen')).map(({ id, type }) => count({ cateId: id, type })),
  )
  // An empty filter would leave the sum unchanged and go unnoticed there.
  expect(parts).not.toContain(0)
  expect(parts.reduce((sum, part) => sum + part)).toBe(await count({}))
})

test('a video is new to a member until they have opened it', async () => {
  const db = new Database()
  const status = async (place: number) =>
    (await createApiClient(place, db)('getVideoList', { videoName: '彩虹' })).videoList![0].userReadStatus
  await createApiClient('customer', db)('addPlayCounts', { pkId: 6002, type: 'video' })
  // Place 2 is the member behind the key "customer", who has opened the video, and place 3 is
  // somebody who hasn't. Both clients read the same database.
  expect([await status(2), await status(3)]).toEqual([1, 0])
})

test('a package is claimed, and homework opens its next course to list and player', async () => {
  const db = new Database()
  const callApi = createApiClient('learner', db)
  // Counts the unlocked courses of package 1: one after the claim, two after the first homework.
  const open = async () =>
    (await callApi('getGiftPackageList', { giftId: 1 })).giftPackagePojoList!.filter(({ unlock }) => unlock).length
  expect(await createApiClient('guest', db)('isReceive', { giftId: 1 })).toBe(false)
  await callApi('collectGiftPackage', { giftId: 1 })
  // Package 2 stays unclaimed, so a claim is stored per package and not once per user.
  expect([await callApi('isReceive', { giftId: 1 }), await callApi('isReceive', { giftId: 2 }), await open()]).toEqual([
    true,
    false,
    1,
  ])
  // Course 2102 is still locked. The player must refuse it by itself, since its request doesn't go
  // through the list.
  await expect(callApi('audioPlayNext', { type: 9, id: 2102, order: 'desc' })).rejects.toMatchObject({ code: 1 })

  await callApi('submitLesson', { pkId: 2101, type: 'course', content: '我们家缺的是运动，这周晚饭后一起下楼走走。' })
  expect(await open()).toBe(2)
  expect(await callApi('audioPlayNext', { type: 9, id: 2101, order: 'desc' })).toMatchObject({ nextOne: 2102 })
})

// The columns are the claimer's place, the course, the giver's user id and a part of the message.
// User ids are 1001 plus the place: giver 1001 is the member at place 0, who can't claim the gift,
// and 1014 is the one at place 13, who has the course as a gift and can't give it on.
test.each([
  ["one's own gift", 0, 2043, 1001, '自己'],
  ['a second claim', 13, 2043, 1001, '限领'],
  ['a course that one has', 6, 2043, 1001, '已拥有'],
  ['no place left', 3, 2044, 1001, '抢光'],
  ['a giver who never paid', 3, 2043, 1003, '购买课程后'],
  ['a gift that is given on', 3, 2043, 1014, '购买课程后'],
])('a claim is refused for %s', async (_, place, pkId, givingUserId, words) => {
  await expect(createApiClient(place)('givingLesson', { pkId, givingUserId })).rejects.toMatchObject(refused(words))
})

test("a team gift holds for the giver's own order, while that runs", async () => {
  const callApi = createApiClient('learner')
  const claim = (givingUserId: number, orderId: number) =>
    callApi('teamGivingLesson', { pkId: 7102, givingUserId, orderId })
  await expect(claim(1002, 31_001)).rejects.toMatchObject(refused('无效'))
  // Order 31_003 of member 1003 has run out, which is reported as a normal answer and not as an
  // error. The second claim succeeds and is the one counted below: one place of five is taken,
  // four are left.
  expect([await claim(1003, 31_003), await claim(1001, 31_001)]).toEqual([{ isOverdue: true }, { isOverdue: false }])
  const seen = await callApi('getTeamGivingCourseDetail', { courseId: 7102, givingUserId: 1001, orderId: 31_001 })
  expect(seen).toMatchObject({ getNum: 1, getUnclaimed: 4, givingUsersPojoList: [{ nickName: '山间清风' }] })
})

// The last column is the expected `type` of the answer: 0 for an order that was created, another
// number for the reason why there is none.
test.each([
  ['a price that has changed', 3, 'COLUMN', 23, {}, 1],
  ['a withdrawn column', 4, 'TEAM', 33, {}, 2],
  ['an unknown recommender', 4, 'TEAM', 32, { teamRecommendId: 999 }, 3],
  ['the membership', 1, 'VIP', 11, {}, 0],
  ['a column', 2, 'COLUMN', 12, {}, 0],
  ['a team column', 4, 'TEAM', 32, { teamRecommendId: 1001 }, 0],
])("a poster's order for %s", async (_, teamPosterType, buyType, columnId, more, type) => {
  const db = new Database()
  const callApi = createApiClient('salesperson', db)
  const profile = () => callApi('columnProfile', { teacType: teamPosterType, teacId: columnId })
  // The price is read from the profile that belongs to the poster and sent back unchanged. In the
  // first case even this price is turned down.
  const { columnPrice: price } = await profile()
  // `more` comes last and adds the recommender, who is unknown in one case and valid in another.
  const answer = await callApi('generateOrderNO', { teamPosterType, buyType, columnId, price, ...more })
  const order = orders(db).find(({ orderNo }) => orderNo === answer.orderNo)
  // A refused request leaves no order to be found, so nothing is paid. For the others, payment has
  // to come before the profile is read again.
  if (order) payOrder(db, order)
  // The column counts as bought exactly in the cases with type 0.
  expect([answer.type, (await profile()).buyState]).toEqual([type, type === 0])
})
