import { defineEndpoints, rejectRequest, type Call } from '../core/endpoints'
import { callingCodes, commonCallingCodes } from './callingCodes'
import {
  DEFAULT_COUNTRY_CODE,
  findPhoneOwner,
  isValidPhoneNumber,
  PASSWORD_COUNTRY_CODE,
  setPassword,
  verifyPhone,
  type Phone,
} from './phones'

/** The phone number of an account, and the password that some countries have. */

const PHONE_IS_TAKEN = '该手机号已绑定其他账号'

export default defineEndpoints({
  settings: ({ requireUser }) => ({ telephone: requireUser().telephone }),

  /** The calling codes of countries. */
  getList: ({ fields: { searchKey = '' } }) => {
    const query = searchKey.replace(/^\+/, '')
    const foundCodes = callingCodes.filter(
      ({ countryName, countryCode }) => countryName.includes(query) || countryCode.startsWith(query),
    )
    return { codeList: foundCodes, cyCodeList: commonCallingCodes }
  },

  checkUserPhoneNotExists: (call) => {
    if (findPhoneOwner(call.db, parsePhone(call))) rejectRequest('该手机号已注册')
  },

  newBindTel: (call) => {
    if (belongsToOtherUser(call)) return { flag: false, promptMessage: PHONE_IS_TAKEN }
    bindPhone(call)
    return { flag: true, promptMessage: '' }
  },

  setUserTelephoneNumber: (call) => {
    if (belongsToOtherUser(call)) rejectRequest(PHONE_IS_TAKEN)
    bindPhone(call)
  },

  /** Here, `checkCode` is the new password, and `code` is the code from the SMS. */
  forgetThePassword: (call) => {
    const { telephone, countryCode } = parsePhone(call)
    if (countryCode !== PASSWORD_COUNTRY_CODE) rejectRequest('该地区的手机号请使用验证码登录')
    const { checkCode: password, code: smsCode } = call.fields
    setPassword(call.db, telephone, password, smsCode)
  },
})

function parsePhone({ fields: { telephone, countryCode = DEFAULT_COUNTRY_CODE } }: Call): Phone {
  if (!isValidPhoneNumber(telephone)) rejectRequest('手机号码格式有误')
  return { telephone, countryCode }
}

function belongsToOtherUser(call: Call): boolean {
  const owner = findPhoneOwner(call.db, parsePhone(call))
  return owner !== undefined && owner !== call.requireUser()
}

function bindPhone(call: Call) {
  const phone = parsePhone(call)
  verifyPhone(call.db, phone, call.fields.checkCode)
  Object.assign(call.requireUser(), phone)
}
