/** The pages on which users sign up for practical classes, and manage their tickets. */

import { INTRO_STATUS } from '../../src/apis/records/classSignUp.ts'
import { OFFLINE_ACTIVITY_ID, SLEEP_ACTIVITY_ID } from '../../server/database/practice/activitySeeds.ts'
import { SLEEP_STRATEGY_ID } from '../../server/database/practice/strategies.ts'
import { SIGNED_IN_TICKET_ID, STUDENT_ORDER_ID } from '../../server/database/tickets/offlineTicketSeeds.ts'
import { definePages } from '../support/definePages.ts'
import { profilePage } from '../support/routes.ts'
import {
  childPage,
  classIntroPage,
  classSignUpPage,
  invitationPage,
  presaleIntroPage,
  retrainPage,
  signInPage,
  studentOrderPage,
  ticketPage,
} from './routes.ts'

const { NEXT: NEXT_ACTIVITY, TODAY: TODAYS_ACTIVITY } = OFFLINE_ACTIVITY_ID

/** The user `main`, who has invited the user. */
const ASSISTANT_ID = 1001
const ONLINE_ACTIVITY_QUERY = `activiteId=${SLEEP_ACTIVITY_ID.NEXT}&strategyId=${SLEEP_STRATEGY_ID}`

export default definePages([
  // Introductions and sign-up
  { path: presaleIntroPage(ASSISTANT_ID), expectedText: '抢占名额', user: 'newcomer' },
  { path: classIntroPage(NEXT_ACTIVITY, ASSISTANT_ID), expectedText: '杭州站', user: 'newcomer' },
  { path: `/pages/practicalUser/zarvicClass/ZarvicClass?${ONLINE_ACTIVITY_QUERY}`, expectedText: '第10期' },
  // The same page with a banner.
  { path: `/pages/practicalUser/zarvicClass/NewZarvicClass?${ONLINE_ACTIVITY_QUERY}`, expectedText: '第10期' },
  {
    path: classSignUpPage(NEXT_ACTIVITY, INTRO_STATUS.PAY_TICKET_BALANCE),
    expectedText: '¥2480', // The price of 2980 without the deposit of 500 that the user has paid.
    user: 'teamLeader',
  },
  { path: retrainPage(NEXT_ACTIVITY), expectedText: '¥600.5' }, // The price for users who attend the class again.
  { path: '/pages/practicalUser/signUp/SignUp?type=cadres', expectedText: '提交申请' },

  // Tickets
  { path: profilePage('ticketsManage/TicketsManage'), expectedText: '上海站' },
  { path: ticketPage(SIGNED_IN_TICKET_ID), expectedText: '已签到' },
  { path: childPage(TODAYS_ACTIVITY), expectedText: '二年级' },
  { path: signInPage(TODAYS_ACTIVITY), expectedText: '立即签到' },
  { path: profilePage('survey/Survey'), expectedText: '对助教的评价' },

  // For salespeople
  { path: profilePage('practicalStudent/PracticalStudent'), expectedText: '剩余门票' },
  { path: studentOrderPage(STUDENT_ORDER_ID.WITH_VOUCHER), expectedText: '帮TA报名' },
  { path: profilePage('offlineInvite/OfflineInvite'), expectedText: '杭州站' },
  { path: invitationPage(), expectedText: '保存图片' },
])
