import { callingCodes, commonCallingCodes } from './callingCodes'
import { findPhoneOwner, PASSWORD_COUNTRY_CODE, setPassword, verifyPhone, type Phone } from './phones'
import { defineEndpoints, rejectRequest, type Call } from '../core/endpoints'

/** The phone number and the password of an account. */

const PHONE_TAKEN = '该手机号已绑定其他账号'

export default defineEndpoints({
  settings: ({ requireUser }) => ({ telephone: requireUser().telephone }),

  getList: ({ fields: { searchKey = '' } }) => {
    const query = searchKey.replace(/^\+/, '')
    return {
      codeList: callingCodes.filter(
        ({ countryName, countryCode }) => countryName.includes(query) || countryCode.startsWith(query),
      ),
      cyCodeList: commonCallingCodes,
    }
  },

  checkUserPhoneNotExists: (call) => {
    if (findPhoneOwner(call.db, parsePhone(call))) rejectRequest('该手机号已注册')
  },

  newBindTel: (call) => {
    if (isPhoneTaken(call)) return { flag: false, promptMessage: PHONE_TAKEN }
    bindPhone(call)
    return { flag: true, promptMessage: '' }
  },

  setUserTelephoneNumber: (call) => {
    if (isPhoneTaken(call)) rejectRequest(PHONE_TAKEN)
    bindPhone(call)
  },

  forgetThePassword: (call) => {
    const { telephone, countryCode } = parsePhone(call)
    if (countryCode !== PASSWORD_COUNTRY_CODE) rejectRequest('该地区的手机号请使用验证码登录')
    setPassword(call.db, telephone, call.fields.checkCode, call.fields.code)
  },
})

const parsePhone = ({ fields: { telephone, countryCode = '86' } }: Call): Phone =>
  /^\d{4,15}$/.test(telephone) ? { telephone, countryCode } : rejectRequest('手机号码格式有误')

/** Whether another user has the phone number. */
function isPhoneTaken(call: Call): boolean {
  const user = call.requireUser()
  const owner = findPhoneOwner(call.db, parsePhone(call))
  return owner !== undefined && owner !== user
}

function bindPhone(call: Call) {
  const phone = parsePhone(call)
  verifyPhone(call.db, phone, call.fields.checkCode)
  Object.assign(call.requireUser(), phone)
}
