import { pageList } from '../support/pageList.ts'

const at = (page: string) => `/pages/profile/${page}`
const landing = (page: string) => `/pages/practicalUser/zarvicClass/${page}?activiteId=302&strategyId=3`

export default pageList([
  {
    path: at('offlineCombatClass/OfflineCombatClass?strategyId=5&promoteId=1001'),
    expectedText: '抢占名额',
    user: 'newcomer',
  },
  {
    path: at('offlineOpen/OfflineOpen?activityId=501&strategyId=5&promoteId=1001'),
    expectedText: '杭州站',
    user: 'newcomer',
  },
  {
    path: at('offlineSignUp/OfflineSignUp?payType=1015&activityId=501&strategyId=5'),
    expectedText: '¥2480',
    user: 'teamLeader',
  },
  { path: at('ticketSignUp/TicketSignUp?activityId=501'), expectedText: '¥600.5' },
  { path: at('survey/Survey'), expectedText: '对助教的评价' },
  { path: at('ticketsManage/TicketsManage'), expectedText: '上海站' },
  { path: at('offlineTicketDetail/OfflineTicketDetail?type=1&ticketId=85001&orderType=2'), expectedText: '已签到' },
  { path: at('practicalStudent/PracticalStudent'), expectedText: '剩余门票' },
  { path: at('studentList/StudentList?orderId=85201'), expectedText: '帮TA报名' },
  { path: at('offlineInvite/OfflineInvite'), expectedText: '杭州站' },
  {
    path: at('invitePractical/InvitePractical?type=3&typeId=5&activityId=501&activityName=杭州站'),
    expectedText: '保存图片',
  },
  { path: at('offlineSignIn/OfflineSignIn?activityId=502&activityType=1'), expectedText: '立即签到' },
  { path: landing('ZarvicClass'), expectedText: '第10期' },
  { path: landing('NewZarvicClass'), expectedText: '第10期' },
  { path: '/pages/practicalUser/addPassenger/AddPassenger?activityId=502&activiteType=1', expectedText: '二年级' },
  { path: '/pages/practicalUser/signUp/SignUp?type=cadres', expectedText: '提交申请' },
])
