/** The fans and referrers of the mock server's users. */

import { beforeEach, describe, expect, test } from 'vitest'
import { FAN_SORT, type Fan } from '@/apis/records/referral'
import { Database } from '../../server/core/database'
import { getSeedUser, type SeedUserKey } from '../../server/core/users'
import { createApiClient } from '../support/apiClient'

/** The user at index 4 of the seed data, who has no special role. The user `main` is their referrer. */
const FAN: SeedUserKey = 4

let db: Database
beforeEach(() => {
  db = new Database()
})

const callAs = (user: SeedUserKey) => createApiClient(user, db)
const getUserId = (user: SeedUserKey) => getSeedUser(db, user).userId
const getPhone = (user: SeedUserKey) => getSeedUser(db, user).telephone

/** Loads a list of fans. By default, these are the caller's own. */
async function loadFans(caller: SeedUserKey, fields: object = {}): Promise<Fan[]> {
  const callApi = callAs(caller)
  const { fansList = [] } = await callApi('getFansList', { pageSize: 30, ...fields })
  return fansList
}

describe('the list of fans', () => {
  test('the list of fans can be sorted by what the fans have spent', async () => {
    const fans = await loadFans('main', { type: FAN_SORT.SPENDING, orderby: 'asc' })
    const amounts = fans.map(({ totalCost }) => Number(totalCost))
    expect(amounts).toEqual(amounts.toSorted((a, b) => a - b))
    expect(amounts.at(-1), 'not all amounts are the same').toBeGreaterThan(amounts[0])
  })

  test('the list of fans can be searched for a phone number, unless the fan hides it', async () => {
    expect(await loadFans('main', { keyword: getPhone(FAN) })).toMatchObject([{ userId: getUserId(FAN) }])
    const callApiAsFan = callAs(FAN)
    await callApiAsFan('otherCanSeeTelephone', { otherCanSeetelephonePrm: 0 })
    expect(await loadFans('main', { keyword: getPhone(FAN) })).toEqual([])
  })

  test("the list of another user's fans contains neither phone numbers nor what the fans have spent", async () => {
    const { nickName } = getSeedUser(db, FAN)
    const [fan] = await loadFans('teamLeader', { searchUserId: getUserId('main'), keyword: nickName })
    expect(fan.userId).toBe(getUserId(FAN))
    expect(fan.telephone).toBeUndefined()
    expect(fan.totalCost).toBeUndefined()
  })
})

describe('the referrer of a fan', () => {
  /**
   * Changes the referrer of the fan. The app also sends the phone number of the previous one, which is the user `main`
   * in the seed data.
   */
  function changeReferrer(newPhone: string, previousPhone = getPhone('main')) {
    const callApi = callAs(FAN)
    return callApi('changeRecommond', { telephone: newPhone, beforeTelephone: previousPhone })
  }

  test('the referrer of a fan can be changed once', async () => {
    await changeReferrer(getPhone('salesperson'))
    expect(await loadFans('salesperson')).toMatchObject([{ userId: getUserId(FAN), ischange: true }])
    const secondChange = changeReferrer(getPhone('learner'), getPhone('salesperson'))
    await expect(secondChange).rejects.toMatchObject({ msg: '推荐人只能修改一次' })
  })

  // `getNewPhone` is a function because the database doesn't exist yet when this table is created.
  test.each([
    { newReferrer: 'the fan', getNewPhone: () => getPhone(FAN), msg: '不能把自己设为推荐人' },
    { newReferrer: 'somebody without an account', getNewPhone: () => '13700000000', msg: '该手机号还没有注册' },
    { newReferrer: 'an empty phone number', getNewPhone: () => '', msg: '请输入推荐人手机号' },
  ])('the referrer of a fan cannot be changed to $newReferrer', async ({ getNewPhone, msg }) => {
    await expect(changeReferrer(getNewPhone())).rejects.toMatchObject({ msg })
  })
})
