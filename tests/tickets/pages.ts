import { pageList } from '../support/pageList.ts'

const at = (page: string) => `/pages/profile/${page}`
const landing = (page: string) => `/pages/practicalUser/zarvicClass/${page}?activiteId=302&strategyId=3`

export default pageList([
  { address: at('offlineCombatClass/OfflineCombatClass?strategyId=5&promoteId=1001'), shows: '抢占名额', user: 15 },
  { address: at('offlineOpen/OfflineOpen?activityId=501&strategyId=5&promoteId=1001'), shows: '杭州站', user: 15 },
  { address: at('offlineSignUp/OfflineSignUp?payType=1015&activityId=501&strategyId=5'), shows: '¥2480', user: 1 },
  { address: at('ticketSignUp/TicketSignUp?activityId=501'), shows: '¥600.5' },
  { address: at('survey/Survey'), shows: '对助教的评价' },
  { address: at('ticketsManage/TicketsManage'), shows: '上海站' },
  { address: at('offlineTicketDetail/OfflineTicketDetail?type=1&ticketId=85001&orderType=2'), shows: '已签到' },
  { address: at('practicalStudent/PracticalStudent'), shows: '剩余门票' },
  { address: at('studentList/StudentList?orderId=85201'), shows: '帮TA报名' },
  { address: at('offlineInvite/OfflineInvite'), shows: '杭州站' },
  {
    address: at('invitePractical/InvitePractical?type=3&typeId=5&activityId=501&activityName=杭州站'),
    shows: '保存图片',
  },
  { address: at('offlineSignIn/OfflineSignIn?activityId=502&activityType=1'), shows: '立即签到' },
  { address: landing('ZarvicClass'), shows: '第10期' },
  { address: landing('NewZarvicClass'), shows: '第10期' },
  { address: '/pages/practicalUser/addPassenger/AddPassenger?activityId=502&activiteType=1', shows: '二年级' },
  { address: '/pages/practicalUser/signUp/SignUp?type=cadres', shows: '提交申请' },
])
