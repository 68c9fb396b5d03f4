import { beforeEach, describe, expect, test } from 'vitest'
import { FAN_SORT, type Fan } from '@/apis/records/referral'
import { acceptSharerInvitation } from '../../server/account/videoSharers'
import { Database } from '../../server/core/database'
import { getSeedUser, type SeedUserKey } from '../../server/core/users'
import { createApiClient } from '../support/apiClient'

/** The fans and referrers of the mock server's users. */

/** In the seed data, the user `main` is the referrer of this fan. */
const FAN: SeedUserKey = 4

let db: Database
beforeEach(() => {
  db = new Database()
})

const callAs = (user: SeedUserKey) => createApiClient(user, db)
const getUserId = (user: SeedUserKey) => getSeedUser(db, user).userId
const getPhone = (user: SeedUserKey) => getSeedUser(db, user).telephone

async function loadFans(referrer: SeedUserKey, fields: object = {}): Promise<Fan[]> {
  const { fansList = [] } = await callAs(referrer)('getFansList', { pageSize: 30, ...fields })
  return fansList
}

describe('the list of fans', () => {
  test('can be sorted by what the fans have spent', async () => {
    const fans = await loadFans('main', { type: FAN_SORT.SPENDING, orderby: 'asc' })
    const amounts = fans.map(({ totalCost }) => Number(totalCost))
    expect(amounts).toEqual(amounts.toSorted((a, b) => a - b))
    expect(amounts.at(-1)).toBeGreaterThan(amounts[0])
  })

  test('can be searched for a phone number, unless the fan hides it', async () => {
    expect(await loadFans('main', { keyword: getPhone(FAN) })).toMatchObject([{ userId: getUserId(FAN) }])
    await callAs(FAN)('otherCanSeeTelephone', { otherCanSeetelephonePrm: 0 })
    expect(await loadFans('main', { keyword: getPhone(FAN) })).toEqual([])
  })

  test('of another user contains neither phone numbers nor what the fans have spent', async () => {
    const { nickName } = getSeedUser(db, FAN)
    const [fan] = await loadFans('teamLeader', { searchUserId: getUserId('main'), keyword: nickName })
    expect(fan.userId).toBe(getUserId(FAN))
    expect(fan.telephone).toBeUndefined()
    expect(fan.totalCost).toBeUndefined()
  })
})

describe('the referrer', () => {
  const changeReferrer = (telephone: string, beforeTelephone = getPhone('main')) =>
    callAs(FAN)('changeRecommond', { telephone, beforeTelephone })

  test('can be changed once', async () => {
    await changeReferrer(getPhone('salesperson'))
    expect(await loadFans('salesperson')).toMatchObject([{ userId: getUserId(FAN), ischange: true }])
    const secondChange = changeReferrer(getPhone('learner'), getPhone('salesperson'))
    await expect(secondChange).rejects.toMatchObject({ msg: '推荐人只能修改一次' })
  })

  test.each([
    { title: 'the user', getNewPhone: () => getPhone(FAN) },
    { title: 'somebody without an account', getNewPhone: () => '13700000000' },
    { title: 'nobody', getNewPhone: () => '' },
  ])('can not be $title', async ({ getNewPhone }) => {
    await expect(changeReferrer(getNewPhone())).rejects.toMatchObject({ code: 1 })
  })
})

test("a user can share the platform's videos after they have accepted the invitation", async () => {
  const callApi = callAs('main')
  await callApi('getVideoMarkQRCode', { username: 'xiaolu_88' })
  expect(await callApi('getVideoMarkTwiceAffirm')).toBe(false)
  acceptSharerInvitation(db, getUserId('main'))
  expect(await callApi('getVideoMarkTwiceAffirm')).toBe(true)
})
