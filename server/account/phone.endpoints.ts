import { commonCodes, diallingCodes } from './diallingCodes'
import { BY_PASSWORD, holderOf, prove, setPassword, type Phone } from './phones'
import { family, refuse, type Call } from '../core/family'

const TAKEN = '该手机号已绑定其他账号'

const phoneOf = ({ fields: { telephone, countryCode = '86' } }: Call): Phone =>
  /^\d{4,15}$/.test(telephone) ? { telephone, countryCode } : refuse(1, '手机号码格式有误')

const isAnothers = (call: Call) => (holderOf(call.world, phoneOf(call)) ?? call.me()) !== call.me()

function bind(call: Call) {
  const phone = phoneOf(call)
  prove(call.world, phone, call.fields.checkCode)
  Object.assign(call.me(), phone)
}

export default family({
  settings: ({ me }) => ({ telephone: me().telephone }),

  getList: ({ fields: { searchKey = '' } }) => {
    const word = searchKey.replace(/^\+/, '')
    return {
      codeList: diallingCodes.filter((one) => one.countryName.includes(word) || one.countryCode.startsWith(word)),
      cyCodeList: commonCodes,
    }
  },

  checkUserPhoneNotExists: (call) => {
    if (holderOf(call.world, phoneOf(call))) refuse(1, '该手机号已注册')
  },

  newBindTel: (call) => {
    if (isAnothers(call)) return { flag: false, promptMessage: TAKEN }
    bind(call)
    return { flag: true, promptMessage: '' }
  },

  setUserTelephoneNumber: (call) => {
    if (isAnothers(call)) refuse(1, TAKEN)
    bind(call)
  },

  forgetThePassword: (call) => {
    const { telephone, countryCode } = phoneOf(call)
    if (countryCode !== BY_PASSWORD) refuse(1, '该地区的手机号请使用验证码登录')
    setPassword(call.world, telephone, call.fields.checkCode, call.fields.code)
  },
})
