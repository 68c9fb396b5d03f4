/*
 * Checks the rules for deleting an account by calling the mock server's endpoints directly,
 * without pages. A deletion starts with `calmCreateOrder`, can be taken back with
 * `withdrawTheApplication`, and becomes final when the cooling-off ends. Where a test also logs in
 * or changes the data itself, its clients get the same `Database`, since otherwise they would not
 * see each other's changes.
 */
import { describe, expect, test } from 'vitest'
import { RESPONSE_CODE } from '@/apis/http'
import { DELETION_ERROR } from '@/apis/records/account'
import { createSmsCode } from '../../server/account/phones'
import { Database } from '../../server/core/database'
import { getSeedUser } from '../../server/core/users'
import { endCoolingOff } from '../../server/database/account/accountDeletion'
import { createApiClient } from '../support/apiClient'

const DAY_IN_SECONDS = 24 * 3600

/**
 * Creates the code in the same database that checks it, and uses a guest's client, because the
 * login must work without a session.
 */
const logIn = (db: Database, telephone: string) =>
  createApiClient('guest', db)('telLoginApp', { telephone, checkCode: createSmsCode(db, telephone) })

describe('deleting an account on the mock server', () => {
  test('an account cannot be deleted while the user has unfinished orders and tickets', async () => {
    const callApi = createApiClient('main')
    // The message has to name both obstacles, the orders first. The check in advance and the
    // request itself must refuse alike, so skipping the first doesn't help.
    const rejection = { msg: expect.stringMatching(/商城订单.*门票/) }
    await expect(callApi('applyForLogoutVerify')).rejects.toMatchObject(rejection)
    await expect(callApi('calmCreateOrder', { cancelReason: '其他' })).rejects.toMatchObject(rejection)
  })

  test('a deletion can be canceled only after the user has requested it', async () => {
    const callApi = createApiClient('newUser')
    await expect(callApi('cancelCalmPage')).rejects.toMatchObject({ code: DELETION_ERROR.NOT_PENDING })
    await expect(callApi('withdrawTheApplication')).rejects.toMatchObject({ code: DELETION_ERROR.NOT_PENDING })
  })

  test('a deletion takes seven days, in which the user can log in and cancel it, but do nothing else', async () => {
    const db = new Database()
    const { userId, telephone } = getSeedUser(db, 'newUser')
    const callApi = createApiClient('newUser', db)
    await callApi('calmCreateOrder', { cancelReason: '不想再使用了' })
    const { countDown: secondsLeft } = await callApi('cancelCalmPage')
    // Allows for up to five seconds between the two calls: from 604800 seconds, anything above
    // 604795 passes.
    expect(secondsLeft).toBeGreaterThan(7 * DAY_IN_SECONDS - 5)
    expect(secondsLeft).toBeLessThanOrEqual(7 * DAY_IN_SECONDS)
    expect((await logIn(db, telephone)).userinfo.userId).toBe(userId)
    // The login above succeeded, yet ordinary endpoints stay closed until the deletion is
    // withdrawn.
    await expect(callApi('memberIndex')).rejects.toMatchObject({ code: RESPONSE_CODE.LOGOUT_CALM })

    await callApi('withdrawTheApplication')
    await expect(callApi('memberIndex'), 'the account can be used again').resolves.toBeDefined()
  })

  test('the phone number of a deleted account is available for a new account', async () => {
    const db = new Database()
    const user = getSeedUser(db, 'newUser')
    const { telephone } = user
    const callApi = createApiClient('newUser', db)
    await callApi('calmCreateOrder', { cancelReason: '不想再使用了' })
    // Ends the seven days at once. From here on the account is gone, no longer pending, so the
    // error codes differ from those before a request.
    endCoolingOff(db, user)
    await expect(callApi('memberIndex')).rejects.toMatchObject({ code: RESPONSE_CODE.USER_LOGOUT })
    await expect(callApi('cancelCalmPage')).rejects.toMatchObject({ code: DELETION_ERROR.ACCOUNT_DELETED })
    await expect(callApi('withdrawTheApplication')).rejects.toMatchObject({ code: DELETION_ERROR.ACCOUNT_DELETED })

    // `login` tells whether the number already had an account. False means that this login created
    // a new one.
    const { login: hadAccount } = await logIn(db, telephone)
    expect(hadAccount).toBe(false)
  })
})
