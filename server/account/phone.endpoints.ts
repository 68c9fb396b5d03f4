/**
 * The endpoints for the phone number of an account. Users with a number from Singapore also have a password, which
 * replaces the codes by SMS.
 */

import { defineEndpoints, throwRejection, type Call } from '../core/endpoints'
import { callingCodes, commonCallingCodes } from './callingCodes'
import {
  DEFAULT_COUNTRY_CODE,
  findPhoneOwner,
  isValidPhoneNumber,
  SINGAPORE_COUNTRY_CODE,
  setPassword,
  verifyPhoneOwner,
  type Phone,
} from './phones'

const PHONE_IS_TAKEN = '该手机号已绑定其他账号'

export default defineEndpoints({
  /** Despite its name, this endpoint returns only the user's phone number. */
  settings: ({ requireUser }) => ({ telephone: requireUser().telephone }),

  /** The calling codes of countries. The codes in `cyCodeList` are the common ones (常用). */
  getList: ({ fields }) => {
    const { searchKey = '' } = fields
    const query = searchKey.replace(/^\+/, '')
    const foundCodes = callingCodes.filter(
      ({ countryName, countryCode }) => countryName.includes(query) || countryCode.startsWith(query),
    )
    return { codeList: foundCodes, cyCodeList: commonCallingCodes }
  },

  /** Rejects the request if there is an account with this phone number. */
  checkUserPhoneNotExists: (call) => {
    if (findPhoneOwner(call.db, requireValidPhone(call))) throwRejection('该手机号已注册')
  },

  /** Binds the first phone number of an account. If the number is taken, the response is still a successful one. */
  newBindTel: (call) => {
    if (isPhoneTaken(call)) return { flag: false, promptMessage: PHONE_IS_TAKEN }
    bindPhone(call)
    return { flag: true, promptMessage: '' }
  },

  /** Changes the phone number of an account. */
  setUserTelephoneNumber: (call) => {
    if (isPhoneTaken(call)) throwRejection(PHONE_IS_TAKEN)
    bindPhone(call)
  },

  /** Sets a new password. In this request, `checkCode` is the password, and `code` is the code from the SMS. */
  forgetThePassword: (call) => {
    const { telephone, countryCode } = requireValidPhone(call)
    if (countryCode !== SINGAPORE_COUNTRY_CODE) throwRejection('该地区的手机号请使用验证码登录')
    const { checkCode: password, code: smsCode } = call.fields
    setPassword(call.db, { telephone, password, smsCode })
  },
})

/** Returns the phone number in the request, or rejects the request if the number is invalid. */
function requireValidPhone({ fields }: Call): Phone {
  const { telephone, countryCode = DEFAULT_COUNTRY_CODE } = fields
  if (!isValidPhoneNumber(telephone)) throwRejection('手机号码格式有误')
  return { telephone, countryCode }
}

/** Whether the phone number in the request belongs to another user. */
function isPhoneTaken(call: Call): boolean {
  const owner = findPhoneOwner(call.db, requireValidPhone(call))
  return owner !== undefined && owner !== call.requireUser()
}

/** Stores the phone number in the request, or rejects the request if the user hasn't proven that it is theirs. */
function bindPhone(call: Call) {
  const user = call.requireUser()
  const phone = requireValidPhone(call)
  const { checkCode: codeOrPassword } = call.fields
  verifyPhoneOwner(call.db, phone, codeOrPassword)
  user.telephone = phone.telephone
  user.countryCode = phone.countryCode
}
