import { expect, test } from 'vitest'
import { QR_CODE_STATUS } from '@/apis/records/account'
import { getBusinessCard, reviewQrCode } from '../../server/database/account/businessCards'
import { endCoolingOff } from '../../server/database/account/accountDeletion'
import { users, getSeedUser, type SeedUserKey } from '../../server/core/users'
import { computeSignature } from '../../server/core/signature'
import { Database } from '../../server/core/database'
import { startHttpServer, SIGNATURE_SETTINGS } from '../support/httpServer'
import { createApiClient } from '../support/apiClient'

const refusal = (asked: Promise<unknown>) =>
  asked.then(
    () => 'taken',
    ({ code, msg }) => (code === 1 ? msg : code),
  )
async function codeFor(db: Database, phone: { telephone: string }) {
  await createApiClient('guest', db)('sendCodeH5App', phone)
  return users(db).smsCodes.get(phone.telephone)!.code
}

test('the member record follows what the member does; a guest has none', async () => {
  const db = new Database()
  const callApi = createApiClient('newUser', db)
  await callApi('studyDuration', { duration: 5400 })
  for (const pkId of [3001, 3002, 3001]) await callApi('completeLesson', { pkId, type: 'audio' })
  for (const type of ['article', 'course']) await callApi('completeLesson', { pkId: 2001, type })
  await callApi('completeCampLesson', { courseId: 7001 })
  await callApi('lockFans', { recommendId: getSeedUser(db, 'teacher').userId })
  expect(await callApi('memberIndex')).toMatchObject({
    userinfo: { userid: `V${getSeedUser(db, 'newUser').userId}`, allTime: '1.5h', lessCount: 4, totalIntegral: 4 },
    recommendUserInfo: { nickName: '林老师', lockStatus: 0 },
  })
  await callApi('parentCardSetting', { openParentCard: 0 })
  expect((await callApi('memberIndex')).recommendUserInfo).toBeUndefined()

  expect((await createApiClient('main', db)('memberIndex')).userinfo!.selfCheckInfoVOList![0].count).toBeGreaterThan(0)
  const guest = createApiClient('guest', db)
  expect([await refusal(guest('memberIndex')), await guest('hasRole')]).toEqual([403, false])
})

test('a password belongs to its number, is set only with the code, and is checked everywhere', async () => {
  const db = new Database()
  const [guest, member] = [createApiClient('guest', db), createApiClient('newUser', db)]
  const phone = { telephone: '90001111', countryCode: '65' }
  const tries = (checkCode: string) =>
    Promise.all([
      refusal(member('newBindTel', { ...phone, checkCode })),
      refusal(member('setUserTelephoneNumber', { ...phone, checkCode })),
      refusal(guest('telLoginApp', { ...phone, checkCode })),
    ])
  const wrong = Array(3).fill('手机号或密码错误')

  const code = await codeFor(db, phone)
  expect(await refusal(guest('forgetThePassword', { ...phone, checkCode: '135790', code: '0000' }))).toBe('验证码有误')
  expect(await tries('135790')).toEqual(wrong)
  await guest('forgetThePassword', { ...phone, checkCode: '135790', code })
  expect(await refusal(guest('forgetThePassword', { ...phone, checkCode: '111111', code }))).toBe('验证码有误')
  expect(await tries('111111')).toEqual(wrong)
  expect(await tries('135790')).toEqual(['taken', 'taken', 'taken'])
  expect(getSeedUser(db, 'newUser')).toMatchObject(phone)

  expect(await createApiClient('customer', db)('newBindTel', { ...phone, checkCode: '135790' })).toMatchObject({
    flag: false,
  })
  expect(await refusal(guest('checkUserPhoneNotExists', phone))).toBe('该手机号已注册')
})

test('open orders and tickets refuse a deregistration', async () => {
  const callApi = createApiClient('main')
  for (const name of ['applyForLogoutVerify', 'calmCreateOrder'] as const)
    expect(await refusal(callApi(name, { cancelReason: '其他' }))).toMatch(/商城订单.*门票/)
})

test('during the cooling-off only its two calls answer; afterwards the number is free', async () => {
  const db = new Database()
  const callApi = createApiClient('newUser', db)
  const { userId, telephone } = getSeedUser(db, 'newUser')
  const logIn = async () =>
    createApiClient('guest', db)('telLoginApp', { telephone, checkCode: await codeFor(db, { telephone }) })
  const codes = async () => [
    await refusal(callApi('memberIndex')),
    await refusal(callApi('cancelCalmPage')),
    await refusal(callApi('withdrawTheApplication')),
  ]

  expect(await codes()).toEqual(['taken', 20003, 20003])
  await callApi('calmCreateOrder', { cancelReason: '不想再使用了' })
  expect((await callApi('cancelCalmPage')).countDown).toBeCloseTo(168 * 3600, -1)
  expect((await logIn()).userinfo.userId).toBe(userId)
  expect(await codes()).toEqual([203, 'taken', 'taken'])

  await callApi('calmCreateOrder', { cancelReason: '不想再使用了' })
  endCoolingOff(db, getSeedUser(db, 'newUser'))
  expect(await codes()).toEqual([202, 20004, 20004])
  expect(await logIn()).toMatchObject({ login: false })
})

test('the player follows the favourites, newest first', async () => {
  const callApi = createApiClient('customer')
  for (const id of [3005, 3001, 3009]) await callApi('addFavorites', { type: 'audio', id })
  const { audioPageInfo } = await callApi('favoritesList', { type: 'audio', pageNumber: 1, pageSize: 2 })
  expect(audioPageInfo).toMatchObject({ total: 3, audioList: [{ audioId: 3009 }, { audioId: 3001 }] })
  expect(await callApi('audioPlayNext', { type: 7, id: 3001, order: 'desc' })).toMatchObject({
    lastOne: 3009,
    nextOne: 3005,
  })
})

test('a coach’s totals count the whole filtered list, and nobody else sees it', async () => {
  const callApi = createApiClient('main')
  const [all, minutes, stories] = await Promise.all(
    [0, 1, 2].map((trainType) => callApi('getTrainList', { trainType, pageIndex: 2, pageSize: 30 })),
  )
  expect([all.numberPeople, all.trainUserVOList!.length]).toEqual([36, 6])
  expect(minutes.numberTimes! + stories.numberTimes!).toBe(all.numberTimes)
  expect(await callApi('getTrainList', { nickname: '晨晨' })).toMatchObject({ numberPeople: 1, numberTimes: 34 })
  expect(await refusal(createApiClient('customer')('getTrainList'))).toBe('暂无权限')
})

const { server, createToken } = await startHttpServer()

test('the upload of a card’s code checks token, signature, right and size', async () => {
  async function upload(token: string, bytes = 10, sign = computeSignature({ token }, SIGNATURE_SETTINGS)) {
    const body = new FormData()
    for (const [name, value] of Object.entries({ token, sign, sourceType: 'A' })) body.append(name, value)
    body.append('multipartFile', new Blob([new Uint8Array(bytes)], { type: 'image/png' }))
    return (await (await fetch(`${server.url}/member/uploadQRCode`, { method: 'POST', body })).json()).msg
  }
  const { userId } = getSeedUser(server.db, 'teamLeader')
  expect(await upload('unknown')).toBe('登录已过期，请重新登录')
  expect(await upload(createToken('teamLeader'), 10, 'forged')).toBe('签名错误')
  expect(await upload(createToken('newUser'))).toBe('暂无权限')
  expect(await upload(createToken('teamLeader'), 2048 * 1024 + 1)).toBe('图片大小不能超过2M')
  expect(await upload(createToken('teamLeader'), 2048 * 1024)).toBe('success')
  expect(await upload(createToken('teamLeader'))).toBe('二维码正在审核中')
  reviewQrCode(server.db, userId, true)
  expect(getBusinessCard(server.db, userId).qrCodeStatus).toBe(QR_CODE_STATUS.APPROVED)
})

test('a ticket for the sales site is for coaches, and good once', async () => {
  const post = (path: string, fields: object) =>
    fetch(server.url + path, { method: 'POST', body: JSON.stringify(fields) })
  const ticketFor = (who: SeedUserKey) =>
    post('/live-api/api/v1/app/parent-coach/session/velmora-ticket', { velmoraToken: createToken(who) })
  expect((await ticketFor('teamLeader')).status).toBe(403)
  const { data } = await (await ticketFor('main')).json()
  const enter = async () => (await post('/parent-coach/session', data)).status
  expect([await enter(), await enter()]).toEqual([200, 401])
})
