import { INTRO_STATUS, INVITATION_TYPE, TICKET_TYPE } from '../../src/apis/records/tickets.ts'
import { OFFLINE_ACTIVITY_ID } from '../../server/database/practice/activitySeeds.ts'
import { OFFLINE_STRATEGY_ID } from '../../server/database/practice/strategies.ts'
import { SIGNED_IN_TICKET_ID, STUDENT_ORDER_ID } from '../../server/database/tickets/offlineTicketSeeds.ts'
import { pageList } from '../support/pageList.ts'
import { profilePage } from '../support/routes.ts'
import { childPage, classIntroPage, classSignUpPage, retrainPage, signInPage } from './routes.ts'

const { NEXT, TODAY } = OFFLINE_ACTIVITY_ID
/** The assistant whose link leads to a class. */
const PROMOTER_ID = 1001
const ONLINE_ACTIVITY = 'activiteId=302&strategyId=3'

export default pageList([
  // Introductions and sign-up
  {
    path: profilePage(
      `offlineCombatClass/OfflineCombatClass?strategyId=${OFFLINE_STRATEGY_ID}&promoteId=${PROMOTER_ID}`,
    ),
    expectedText: '抢占名额',
    user: 'newcomer',
  },
  { path: classIntroPage(NEXT, PROMOTER_ID), expectedText: '杭州站', user: 'newcomer' },
  { path: `/pages/practicalUser/zarvicClass/ZarvicClass?${ONLINE_ACTIVITY}`, expectedText: '第10期' },
  { path: `/pages/practicalUser/zarvicClass/NewZarvicClass?${ONLINE_ACTIVITY}`, expectedText: '第10期' },
  { path: classSignUpPage(NEXT, INTRO_STATUS.PAY_TICKET_BALANCE), expectedText: '¥2480', user: 'teamLeader' },
  { path: retrainPage(NEXT), expectedText: '¥600.5' },
  { path: '/pages/practicalUser/signUp/SignUp?type=cadres', expectedText: '提交申请' },

  // Tickets
  { path: profilePage('ticketsManage/TicketsManage'), expectedText: '上海站' },
  {
    path: profilePage(
      `offlineTicketDetail/OfflineTicketDetail?type=1&ticketId=${SIGNED_IN_TICKET_ID}&orderType=${TICKET_TYPE.REGULAR}`,
    ),
    expectedText: '已签到',
  },
  { path: childPage(TODAY), expectedText: '二年级' },
  { path: signInPage(TODAY), expectedText: '立即签到' },
  { path: profilePage('survey/Survey'), expectedText: '对助教的评价' },

  // For salespeople
  { path: profilePage('practicalStudent/PracticalStudent'), expectedText: '剩余门票' },
  {
    path: profilePage(`studentList/StudentList?orderId=${STUDENT_ORDER_ID.WITH_VOUCHER}`),
    expectedText: '帮TA报名',
  },
  { path: profilePage('offlineInvite/OfflineInvite'), expectedText: '杭州站' },
  {
    path: profilePage(
      `invitePractical/InvitePractical?type=${INVITATION_TYPE.ACTIVITY}&typeId=${OFFLINE_STRATEGY_ID}&activityId=${NEXT}&activityName=杭州站`,
    ),
    expectedText: '保存图片',
  },
])
