/*
 * Checks the rules that the mock server keeps for accounts, phone numbers, favorites and trainees.
 * Most tests send requests through `createApiClient`, as a seed user or a guest; where several
 * clients act on the same data, or a test looks into it, they share one `Database`. A refused
 * request usually rejects, which `expectRejection` checks by code or message. The last group goes
 * through an HTTP server instead, to cover uploads, signatures and tickets.
 */
import { describe, expect, test } from 'vitest'
import { EXERCISE_TYPE } from '@/apis/records/coachExercises'
import { QR_CODE_STATUS } from '@/apis/records/account'
import { ITEM_TYPE } from '@/apis/records/player'
import { Database } from '../../server/core/database'
import { computeSignature } from '../../server/core/signature'
import { getSeedUser, getUsers, type SeedUserKey } from '../../server/core/users'
import { endCoolingOff } from '../../server/database/account/accountDeletion'
import { getBusinessCard, reviewQrCode } from '../../server/database/account/businessCards'
import { createApiClient } from '../support/apiClient'
import { SIGNATURE_SETTINGS, startHttpServer } from '../support/httpServer'

/**
 * `toMatchObject` would compare a RegExp with the message as a value instead of matching it, so it
 * is wrapped in `stringMatching`. Callers must await the result, or a failed check comes too late
 * for the test.
 */
const expectRejection = (call: Promise<unknown>, error: { code?: number; msg?: string | RegExp }) =>
  expect(call).rejects.toMatchObject(
    error.msg instanceof RegExp ? { ...error, msg: expect.stringMatching(error.msg) } : error,
  )

/** Requests an SMS, and returns the code from it. */
async function requestSmsCode(db: Database, phone: { telephone: string }): Promise<string> {
  await createApiClient('guest', db)('sendCodeH5App', phone)
  // The code is stored under the number without its country code, and can be read only after the
  // request above has finished.
  return getUsers(db).smsCodes.get(phone.telephone)!.code
}

describe('the record for the "mine" tab', () => {
  test('counts study time, finished lessons and credits', async () => {
    const db = new Database()
    const callApi = createApiClient('newUser', db)
    // 5400 seconds are 1.5 hours, which the record shows as `1.5h`.
    await callApi('studyDuration', { duration: 5400 })
    // Two audio lessons, of which the repeated one counts once, an article, and a course.
    for (const pkId of [3001, 3002, 3001]) await callApi('completeLesson', { pkId, type: 'audio' })
    for (const type of ['article', 'course']) await callApi('completeLesson', { pkId: 2001, type })
    await callApi('completeCampLesson', { courseId: 7001 })
    expect((await callApi('memberIndex')).userinfo).toMatchObject({
      userid: `V${getSeedUser(db, 'newUser').userId}`,
      allTime: '1.5h',
      lessCount: 4,
      totalIntegral: 4,
    })
  })

  test("contains the referrer's card until the user hides it", async () => {
    const db = new Database()
    const callApi = createApiClient('newUser', db)
    await callApi('lockFans', { recommendId: getSeedUser(db, 'teacher').userId })
    // The card has to be seen first; otherwise its absence at the end could have other reasons
    // than the setting.
    expect((await callApi('memberIndex')).recommendUserInfo).toMatchObject({ nickName: '林老师', lockStatus: 0 })
    await callApi('parentCardSetting', { openParentCard: 0 })
    expect((await callApi('memberIndex')).recommendUserInfo).toBeUndefined()
  })

  test('counts the self-checks that were made with each form', async () => {
    const { userinfo } = await createApiClient('main')('memberIndex')
    expect(userinfo!.selfCheckInfoVOList![0].count).toBeGreaterThan(0)
  })

  test('does not exist for guests, who have no roles either', async () => {
    const callApi = createApiClient('guest')
    await expectRejection(callApi('memberIndex'), { code: 403 })
    expect(await callApi('hasRole')).toBe(false)
  })
})

describe('a phone number from Singapore', () => {
  const PHONE = { telephone: '90001111', countryCode: '65' }
  const PASSWORD = '135790'
  const WRONG_PASSWORD = { msg: '手机号或密码错误' }

  /** All requests that accept a password. A user without this phone number binds it, and a guest logs in with it. */
  const createPasswordRequests = (db: Database, password: string) => [
    () => createApiClient('newUser', db)('newBindTel', { ...PHONE, checkCode: password }),
    () => createApiClient('newUser', db)('setUserTelephoneNumber', { ...PHONE, checkCode: password }),
    () => createApiClient('guest', db)('telLoginApp', { ...PHONE, checkCode: password }),
  ]
  // Here `checkCode` carries the new password and `code` the code from the SMS, while the requests
  // above take the existing password as `checkCode`.
  const setPassword = (db: Database, password: string, code: string) =>
    createApiClient('guest', db)('forgetThePassword', { ...PHONE, checkCode: password, code })

  test('gets its password only with the code from an SMS, which is valid once', async () => {
    const db = new Database()
    const code = await requestSmsCode(db, PHONE)
    await expectRejection(setPassword(db, PASSWORD, '0000'), { msg: '验证码有误' })
    // No password exists yet, so even the one that is set later fails. The requests are functions,
    // so each starts only when the one before it has finished.
    for (const request of createPasswordRequests(db, PASSWORD)) await expectRejection(request(), WRONG_PASSWORD)
    // The failed attempt hasn't used up the code. The password is set for the number before an
    // account is bound to it.
    await setPassword(db, PASSWORD, code)
    await expectRejection(setPassword(db, '111111', code), { msg: '验证码有误' })
    // The refused change must leave the first password in place, so the second one fails here and
    // the first one works in the next line.
    for (const request of createPasswordRequests(db, '111111')) await expectRejection(request(), WRONG_PASSWORD)
    for (const request of createPasswordRequests(db, PASSWORD)) await request()
    expect(getSeedUser(db, 'newUser')).toMatchObject(PHONE)
  })

  test('can not be bound to a second account', async () => {
    const db = new Database()
    await setPassword(db, PASSWORD, await requestSmsCode(db, PHONE))
    await createApiClient('newUser', db)('newBindTel', { ...PHONE, checkCode: PASSWORD })
    // A number that is taken gives a normal response with `flag: false`, while the check for
    // guests below rejects.
    const response = await createApiClient('customer', db)('newBindTel', { ...PHONE, checkCode: PASSWORD })
    expect(response).toMatchObject({ flag: false })
    await expectRejection(createApiClient('guest', db)('checkUserPhoneNotExists', PHONE), { msg: '该手机号已注册' })
  })
})

describe('deleting an account', () => {
  const DELETION_PENDING = 203
  const ACCOUNT_DELETED = 202
  const NO_PENDING_DELETION = 20003
  const COOLING_OFF_IS_OVER = 20004

  // `checkCode` accepts the code from an SMS as well as a password, so no password has to be set
  // first.
  async function logIn(db: Database, telephone: string) {
    const checkCode = await requestSmsCode(db, { telephone })
    return createApiClient('guest', db)('telLoginApp', { telephone, checkCode })
  }

  test('is not possible while the user has unfinished orders and tickets', async () => {
    const callApi = createApiClient('main')
    // One message has to name both obstacles, in this order.
    const unfinishedItems = { msg: /商城订单.*门票/ }
    await expectRejection(callApi('applyForLogoutVerify', { cancelReason: '其他' }), unfinishedItems)
    // This request starts the deletion and works without the one before it, as the tests below
    // show, so it has to check the orders and tickets itself.
    await expectRejection(callApi('calmCreateOrder', { cancelReason: '其他' }), unfinishedItems)
  })

  test('can be canceled only after the user has asked for it', async () => {
    const callApi = createApiClient('newUser')
    // This succeeds, so the refusals that follow are due to the missing deletion, not to the
    // account.
    await callApi('memberIndex')
    await expectRejection(callApi('cancelCalmPage'), { code: NO_PENDING_DELETION })
    await expectRejection(callApi('withdrawTheApplication'), { code: NO_PENDING_DELETION })
  })

  test('takes seven days, in which the user can log in and cancel the deletion, but do nothing else', async () => {
    const db = new Database()
    const { userId, telephone } = getSeedUser(db, 'newUser')
    const callApi = createApiClient('newUser', db)
    await callApi('calmCreateOrder', { cancelReason: '不想再使用了' })
    // With the precision -1, the value may differ by less than 5 from 604800 seconds, which leaves
    // room for the time that the test takes.
    expect((await callApi('cancelCalmPage')).countDown).toBeCloseTo(7 * 24 * 3600, -1)
    // The same id shows that the login found the old account and didn't create a new one.
    expect((await logIn(db, telephone)).userinfo.userId).toBe(userId)
    await expectRejection(callApi('memberIndex'), { code: DELETION_PENDING })
    await callApi('withdrawTheApplication')
    await callApi('memberIndex')
  })

  test('makes the phone number available for a new account', async () => {
    const db = new Database()
    const user = getSeedUser(db, 'newUser')
    const { telephone } = user
    const callApi = createApiClient('newUser', db)
    await callApi('calmCreateOrder', { cancelReason: '不想再使用了' })
    // Takes the place of the seven days. Without it, the requests below would still find a pending
    // deletion, which can be canceled.
    endCoolingOff(db, user)
    await expectRejection(callApi('memberIndex'), { code: ACCOUNT_DELETED })
    await expectRejection(callApi('cancelCalmPage'), { code: COOLING_OFF_IS_OVER })
    await expectRejection(callApi('withdrawTheApplication'), { code: COOLING_OFF_IS_OVER })
    expect(await logIn(db, telephone), 'the server creates a new account').toMatchObject({ login: false })
  })
})

test('favorites are listed and played with the latest first', async () => {
  const callApi = createApiClient('customer')
  // The calls are awaited one by one, so the order is certain. Latest first gives 3009, 3001,
  // 3005, which isn't the order of the ids; the first page of two holds 3009 and 3001, while
  // `total` counts all three.
  for (const id of [3005, 3001, 3009]) await callApi('addFavorites', { type: 'audio', id })
  const { audioPageInfo } = await callApi('favoritesList', { type: 'audio', pageNumber: 1, pageSize: 2 })
  expect(audioPageInfo).toMatchObject({ total: 3, audioList: [{ audioId: 3009 }, { audioId: 3001 }] })
  // In that order, 3001 lies between 3009 and 3005.
  const neighbors = await callApi('audioPlayNext', { type: ITEM_TYPE.FAVORITE_AUDIO, id: 3001, order: 'desc' })
  expect(neighbors).toMatchObject({ lastOne: 3009, nextOne: 3005 })
})

describe("the exercises of a coach's trainees", () => {
  test('are counted over all pages of the list', async () => {
    const callApi = createApiClient('main')
    // With 36 people and 30 on a page, the second page holds 6, but the totals must not shrink to
    // that page.
    const loadSecondPage = (trainType: number) => callApi('getTrainList', { trainType, pageIndex: 2, pageSize: 30 })
    const all = await loadSecondPage(EXERCISE_TYPE.ALL)
    expect(all.numberPeople).toBe(36)
    expect(all.trainUserVOList).toHaveLength(6)
    const minutes = await loadSecondPage(EXERCISE_TYPE.MINUTE)
    const stories = await loadSecondPage(EXERCISE_TYPE.STORY)
    // Minutes and stories together must make up all exercises. Exercises of a further type in the
    // seed data would break this sum.
    expect(minutes.numberTimes! + stories.numberTimes!).toBe(all.numberTimes)
  })

  test('can be searched by the name of the trainee', async () => {
    const response = await createApiClient('main')('getTrainList', { nickname: '晨晨' })
    expect(response).toMatchObject({ numberPeople: 1, numberTimes: 34 })
  })

  test('are visible to coaches only', async () => {
    await expectRejection(createApiClient('customer')('getTrainList'), { msg: '暂无权限' })
  })
})

// The server starts while the tests are collected, so it is ready before the first one runs. Both
// tests share it and its data.
describe('over HTTP', async () => {
  const { server, createToken } = await startHttpServer()

  test('a QR code for the business card is only accepted if the request and the picture are valid', async () => {
    const MAX_BYTES = 2048 * 1024
    // The default signature is computed from the token that is passed, so it fits even an unknown
    // token, and that upload fails because of the token alone.
    async function uploadQrCode(token: string, { bytes = 10, sign = computeSignature({ token }, SIGNATURE_SETTINGS) }) {
      const body = new FormData()
      for (const [name, value] of Object.entries({ token, sign, sourceType: 'A' })) body.append(name, value)
      body.append('multipartFile', new Blob([new Uint8Array(bytes)], { type: 'image/png' }))
      // No content type is set, because `fetch` has to add it together with the boundary of the
      // form.
      const response = await fetch(`${server.url}/member/uploadQRCode`, { method: 'POST', body })
      return (await response.json()).msg
    }

    const owner = createToken('teamLeader')
    expect(await uploadQrCode('unknown', {})).toBe('登录已过期，请重新登录')
    expect(await uploadQrCode(owner, { sign: 'forged' })).toBe('签名错误')
    expect(await uploadQrCode(createToken('newUser'), {}), 'this user has no card').toBe('暂无权限')
    expect(await uploadQrCode(owner, { bytes: MAX_BYTES + 1 })).toBe('图片大小不能超过2M')
    // Exactly 2097152 bytes are accepted. The limit is for the picture, as the whole request is a
    // little larger. The refused uploads before must leave nothing in review, or this one would
    // fail.
    expect(await uploadQrCode(owner, { bytes: MAX_BYTES })).toBe('success')
    expect(await uploadQrCode(owner, {})).toBe('二维码正在审核中')

    const { userId } = getSeedUser(server.db, 'teamLeader')
    reviewQrCode(server.db, userId, true)
    expect(getBusinessCard(server.db, userId).qrCodeStatus).toBe(QR_CODE_STATUS.APPROVED)
  })

  test('only parent coaches get a ticket for the website with their orders, and each ticket is valid once', async () => {
    const post = (path: string, fields: object) =>
      fetch(server.url + path, { method: 'POST', body: JSON.stringify(fields) })
    const requestTicket = (user: SeedUserKey) =>
      post('/live-api/api/v1/app/parent-coach/session/velmora-ticket', { velmoraToken: createToken(user) })

    expect((await requestTicket('teamLeader')).status).toBe(403)
    // `data` is posted back as it is, so its field names have to be those that the website's login
    // reads.
    const { data: ticket } = await (await requestTicket('main')).json()
    expect((await post('/parent-coach/session', ticket)).status).toBe(200)
    expect((await post('/parent-coach/session', ticket)).status).toBe(401)
  })
})
