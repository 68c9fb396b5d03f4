import { pageList } from '../support/pageList.ts'

export default pageList([
  { address: '/pages/appLogin/AppLogin', shows: '获取验证码', member: null },
  { address: '/pages/appBindWechat/AppBindWechat?code=86&tel=13800001000', shows: '绑定微信' },
  { address: '/pages/agreement/agreement', shows: 'Velmora服务使用协议', member: null },
  { address: '/pages/privacy/privacy', shows: 'Velmora用户注册协议', member: null },
  { address: '/pages/newPrivacy/NewPrivacy', shows: 'Velmora隐私协议' },
  { address: '/pages/disclaimers/Disclaimers', shows: '免责声明', member: null },
])
