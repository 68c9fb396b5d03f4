/*
 * Lists the account pages as plain data: a path with its query, and a text that must be visible
 * once the page has opened. The query puts a page into a certain state, as `state=bind&code=0`
 * does for the login page. A path may occur twice with different users, because its content
 * depends on who is logged in: the address page shows '默认' for the default user but '暂无地址哦～' for
 * `teamLeader`. So whoever changes the seed users or the wording of a page may have to change the
 * expected text here as well.
 */
import { getSeedUser } from '../../server/core/users.ts'
import { definePages } from '../support/definePages.ts'

/** The account pages. `tests/everyPage` opens each of them as the user `main`, unless the entry names another. */
export default definePages([
  // Login and phone number
  { path: '/pages/appLogin/AppLogin', expectedText: '获取验证码', user: 'guest' },
  { path: '/pages/appBindWechat/AppBindWechat?code=86&tel=13800001000', expectedText: '绑定微信' },
  { path: '/pages/profile/login/Login?state=bind&code=0', expectedText: '修改账号' },
  { path: '/pages/profile/wxLoginPerfectTel/WxLoginPerfectTel?state=bind&code=1', expectedText: '获取验证码' },
  { path: '/pages/profile/chooseArea/ChooseArea', expectedText: '新加坡', user: 'guest' },
  {
    path: '/pages/profile/passwordSetting/PasswordSetting?phoneCode=65&phone=81230000',
    expectedText: '81230000',
    user: 'guest',
  },
  { path: '/pages/profile/appletAuth/AppletAuth', expectedText: '微信授权', user: 'guest' },
  { path: '/pages/profile/myTelephone/myTelephone', expectedText: '13800001000' },

  // Legal texts
  { path: '/pages/agreement/agreement', expectedText: 'Velmora服务使用协议', user: 'guest' },
  { path: '/pages/privacy/privacy', expectedText: 'Velmora用户注册协议', user: 'guest' },
  { path: '/pages/newPrivacy/NewPrivacy', expectedText: 'Velmora隐私协议' },
  { path: '/pages/disclaimers/Disclaimers', expectedText: '免责声明', user: 'guest' },

  // The "mine" tab
  { path: '/pages/mine/mine', expectedText: '落地训业绩' },
  { path: '/pages/mine/mine', expectedText: '团队服务海报', user: 'teamLeader' },
  { path: '/pages/home/mineInfo/MineInfo', expectedText: '1988-05-16' },
  // Without the address that the "mine" tab passes, this page shows an error and then returns to the home page. Either
  // may be visible. mine.spec.ts opens the page with a valid address.
  {
    path: '/pages/home/parentCoachSalesOrder/ParentCoachSalesOrder',
    expectedText: /地址无效|回到顶部/,
    redirects: true,
  },
  { path: '/pages/profile/collectList/CollectList', expectedText: '没有更多了' },
  { path: '/pages/meet/recordData/RecordData', expectedText: '总人数：36人' },
  {
    // A function instead of a string, because the path contains the ID of a seed user, which is
    // looked up in the database that is passed in. A copied number would break as soon as the seed
    // data assigned other IDs. The entry names no `user`, so the page is opened by the default
    // user and shows the homework of somebody else, `teamLeader`. The nickname is only part of the
    // query and isn't looked up.
    path: (db) =>
      `/pages/meet/recordDataCW/RecordDataCW?userId=${getSeedUser(db, 'teamLeader').userId}&nickname=晨晨爸爸&trainType=0`,
    expectedText: '查看作业',
  },

  // Settings
  { path: '/pages/profile/mySetting/mySetting', expectedText: '你是由 【林老师】 推荐' },
  { path: '/pages/profile/myInfo/MyInfo', expectedText: 'ICP备案号：' },
  { path: '/pages/profile/about/about', expectedText: '400-000-1090' },
  { path: '/pages/profile/peopleCard/peopleCard', expectedText: '未通过审核', user: 'videoSharer' },
  { path: '/pages/profile/weChatMa/WeChatMa?qrStatus=null&qrCodeUrl=', expectedText: '确定上传', user: 'teamLeader' },
  { path: '/pages/profile/weChatRule/weChatRule', expectedText: '微信二维码上传规则' },
  { path: '/pages/profile/myAddress/myAddress', expectedText: '默认' },
  { path: '/pages/profile/myAddress/myAddress', expectedText: '暂无地址哦～', user: 'teamLeader' },

  // Deleting the account
  { path: '/pages/profile/idLogout/IdLogout', expectedText: '168小时冷静期' },
  { path: '/pages/profile/logoutRule/LogoutRule', expectedText: '注销后会失去什么' },
  { path: '/pages/profile/logoutReason/LogoutReason', expectedText: '不想再使用了', user: 'newUser' },
  { path: '/pages/profile/logoutCalmTime/LogoutCalmTime', expectedText: '学号：V', user: 'coolingOff' },

  // Guides and introductions
  { path: '/pages/profile/guideForUse/GuideForUse', expectedText: '如何关注公众号' },
  { path: '/pages/profile/guideDetails/guideDetails?type=learn', expectedText: '课程、写作业和查看作业问题' },
  { path: '/pages/profile/businessIntroduction/list', expectedText: '线下落地训' },
  { path: '/pages/profile/businessIntroduction/details?id=3', expectedText: '适合谁' },
])
