import { findPhoneOwner, sendCode, verifyPhone } from './phones'
import { users, toUserInfo, type User } from '../core/users'
import { defineEndpoints, rejectRequest, type Call } from '../core/endpoints'

/** Logging in with a phone number or with WeChat. */

export default defineEndpoints({
  sendCodeH5App: ({ db, fields, log }) => {
    const { telephone, countryCode = '86' } = fields
    if (!/^\d{4,15}$/.test(telephone ?? '')) rejectRequest('手机号码格式有误')
    log(`SMS to +${countryCode} ${telephone}: 验证码 ${sendCode(db, telephone)}`)
  },

  telLoginApp: (call) => logInWithPhone(call, call.fields.telephone, call.fields.checkCode, call.fields.countryCode),
  telLogin: (call) => logInWithPhone(call, call.fields.phoneNumber, call.fields.code, call.fields.countryCode),

  wxLoginApp: (call) => logInWithWechat(call, call.fields),

  appletLogin: (call) => {
    const { code, iv, encryptedData, nickName, headImgUrl } = call.fields
    if (!code || !iv) rejectRequest('微信授权信息不完整')
    return logInWithWechat(call, { ...decryptWechatIds(encryptedData), nickName, headImgUrl })
  },

  appBindWx: (call) => {
    const user = call.requireUser()
    const { openId, unionId, headImgUrl, nickName } = call.fields
    const isTaken = users(call.db).all.some((other) => other !== user && other.unionId === unionId)
    if (isTaken) rejectRequest('该微信已绑定其他账号')
    Object.assign(user, { openId, unionId, headImgUrl, nickName })
    return logIn(user, call)
  },
})

/** A number without an account gets a new one. */
function logInWithPhone(call: Call, telephone: string, codeOrPassword: string, countryCode = '86') {
  const phone = { telephone, countryCode }
  verifyPhone(call.db, phone, codeOrPassword)
  const user = findPhoneOwner(call.db, phone)
  return { login: Boolean(user), ...logIn(user ?? createUser(call, phone), call) }
}

function logInWithWechat(call: Call, { openId, unionId, headImgUrl, nickName }: Partial<User>) {
  if (!openId || !unionId) rejectRequest('微信授权信息不完整')
  const user = users(call.db).all.find((row) => row.unionId === unionId)
  const profile = { ...(headImgUrl && { headImgUrl }), ...(nickName && { nickName }) }
  return logIn(user ?? createUser(call, { openId, unionId, ...profile }), call)
}

function logIn(user: User, { db, origin }: Call) {
  const token = `t${user.userId}-${db.createId()}${Math.random().toString(36).slice(2, 10)}`
  users(db).tokens.set(token, user.userId)
  return { token, userinfo: toUserInfo(user, origin) }
}

function createUser({ db }: Call, fields: Partial<User>): User {
  const userId = db.createId()
  const user: User = {
    userId,
    nickName: `家长${String(userId).slice(-4)}`,
    headImgUrl: `/static/avatar/${userId % 30}.png`,
    telephone: '',
    countryCode: '86',
    beans: 100,
    coins: 0,
    isVip: false,
    createdAt: db.now(),
    ...fields,
  }
  users(db).all.push(user)
  return user
}

/** The real WeChat encrypts the ids. The mock WeChat only encodes them. */
function decryptWechatIds(encryptedData: string): Partial<User> {
  try {
    const { openId, unionId } = JSON.parse(atob(encryptedData)) as Partial<User>
    return { openId, unionId }
  } catch {
    return {}
  }
}
