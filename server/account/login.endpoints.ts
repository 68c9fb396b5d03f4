/** The endpoints for logging in with a phone number or with WeChat. Both create an account if there is none. */

import { randomUUID } from 'node:crypto'
import { defineEndpoints, throwRejection, type Call } from '../core/endpoints'
import { toUserInfo, getLoginTokens, getUsers, type User } from '../core/users'
import {
  createSmsCode,
  DEFAULT_COUNTRY_CODE,
  findPhoneOwner,
  isValidPhoneNumber,
  verifyPhoneOwner,
  type Phone,
} from './phones'

/** The fields that the app receives from WeChat. The two ids belong to the user's WeChat account. */
type WechatIdentity = Partial<Pick<User, 'openId' | 'unionId' | 'headImgUrl' | 'nickName'>>

/** The number of default pictures for users who have none of their own. */
const DEFAULT_AVATAR_COUNT = 30
const INCOMPLETE_WECHAT_IDENTITY = '微信授权信息不完整'

export default defineEndpoints({
  /** Creates a code with which the user can log in. */
  sendCodeH5App: ({ db, fields, log }) => {
    const { telephone, countryCode = DEFAULT_COUNTRY_CODE } = fields
    if (!isValidPhoneNumber(telephone)) throwRejection('手机号码格式有误')
    // The mock server sends no SMS. Developers read the code in the log.
    log(`SMS to +${countryCode} ${telephone}: 验证码 ${createSmsCode(db, telephone)}`)
  },

  /** Logs in with a phone number. */
  telLoginApp: (call) => {
    const { telephone, countryCode = DEFAULT_COUNTRY_CODE, checkCode } = call.fields
    return logInWithPhone(call, { telephone, countryCode }, checkCode)
  },
  /** Does the same as `telLoginApp`, for another page of the app, which sends other field names. */
  telLogin: (call) => {
    const { phoneNumber, countryCode = DEFAULT_COUNTRY_CODE, code } = call.fields
    return logInWithPhone(call, { telephone: phoneNumber, countryCode }, code)
  },

  /** Logs in with a WeChat account. */
  wxLoginApp: (call) => logInWithWechat(call, call.fields),

  /** The login in WeChat's mini program. */
  appletLogin: (call) => {
    const { code, iv, encryptedData, nickName, headImgUrl } = call.fields
    // The platform's server decrypts the ids with `code` and `iv`. The mock server only checks that the app sends
    // both.
    if (!code || !iv) throwRejection(INCOMPLETE_WECHAT_IDENTITY)
    return logInWithWechat(call, { ...decodeWechatIds(encryptedData), nickName, headImgUrl })
  },

  /** Links a WeChat account to the account of the current user. */
  appBindWx: (call) => {
    const user = call.requireUser()
    const { openId, unionId, headImgUrl, nickName } = call.fields
    if (!openId || !unionId) throwRejection(INCOMPLETE_WECHAT_IDENTITY)
    const isTaken = getUsers(call.db).some((other) => other !== user && other.unionId === unionId)
    if (isTaken) throwRejection('该微信已绑定其他账号')
    Object.assign(user, { openId, unionId })
    // WeChat accounts may have no picture or name. The user then keeps those of their account.
    if (headImgUrl) user.headImgUrl = headImgUrl
    if (nickName) user.nickName = nickName
    return createSession(call, user)
  },
})

function logInWithPhone(call: Call, phone: Phone, codeOrPassword: string) {
  verifyPhoneOwner(call.db, phone, codeOrPassword)
  const existingUser = findPhoneOwner(call.db, phone)
  const user = existingUser ?? createUser(call, phone)
  // `login` is false if the account is new.
  return { login: existingUser !== undefined, ...createSession(call, user) }
}

function logInWithWechat(call: Call, { openId, unionId, headImgUrl, nickName }: WechatIdentity) {
  if (!openId || !unionId) throwRejection(INCOMPLETE_WECHAT_IDENTITY)
  const existingUser = getUsers(call.db).find((user) => user.unionId === unionId)
  return createSession(call, existingUser ?? createUser(call, { openId, unionId, headImgUrl, nickName }))
}

/** Logs the user in. Returns the login token with the user's record. */
function createSession({ db, origin }: Call, user: User) {
  const token = randomUUID()
  getLoginTokens(db).set(token, user.userId)
  return { token, userinfo: toUserInfo(user, origin) }
}

/** Creates an account from a phone number or a WeChat account. Empty names and avatars are replaced by default ones. */
function createUser({ db }: Call, identity: Partial<Phone> & WechatIdentity): User {
  const userId = db.createId()
  const user: User = {
    userId,
    nickName: identity.nickName || `家长${String(userId).slice(-3)}`,
    headImgUrl: identity.headImgUrl || `/static/avatar/${userId % DEFAULT_AVATAR_COUNT}.png`,
    telephone: identity.telephone ?? '',
    countryCode: identity.countryCode ?? DEFAULT_COUNTRY_CODE,
    openId: identity.openId,
    unionId: identity.unionId,
    beans: 100,
    coins: 0,
    isVip: false,
    createdAt: db.now(),
  }
  getUsers(db).push(user)
  return user
}

/**
 * Returns the user's ids from WeChat, or none if the data are invalid. The mock of WeChat doesn't really encrypt them.
 */
function decodeWechatIds(encryptedData: string): WechatIdentity {
  try {
    const { openId, unionId } = JSON.parse(atob(encryptedData)) as WechatIdentity
    return { openId, unionId }
  } catch {
    return {}
  }
}
