/**
 * The pages for trainings and tickets. `tests/everyPage` opens each of them, and waits for a text that the page only
 * contains once it has loaded.
 */

import { TRAINING_ID } from '../../server/database/training/trainingSeeds.ts'
import { REFRESHER_ID } from '../../server/training/refresherCourses.ts'
import { definePages } from '../support/definePages.ts'
import { profilePage } from '../support/routes.ts'
import {
  electronicTicketPage,
  lodgingOrderPage,
  lodgingPage,
  refundFormPage,
  signUpPage,
  trainingPage,
  unpaidOrderPage,
} from './routes.ts'

const { AI_COURSE, BOUGHT_AI_COURSE, BOUGHT_ALONE, BOUGHT_WITH_COMPANION, COMPANION_UNPAID, EXAM } = TRAINING_ID

/** The page of an electronic ticket stores this under `ticketAdmin`, for the sign-up form. */
const STORED_TICKET = { currentTicket: { id: REFRESHER_ID.ON_SALE, subtitle: '亲子沟通复训' } }

export default definePages([
  // Trainings
  { path: profilePage('trainingCampList/TrainingCampList'), expectedText: '亲子沟通两日实训营' },
  { path: trainingPage(BOUGHT_WITH_COMPANION), expectedText: '已购买 (VL83-' },
  { path: signUpPage(EXAM), expectedText: '学历证明' },
  { path: lodgingPage(BOUGHT_WITH_COMPANION), expectedText: '合计：¥560.00' },
  { path: lodgingOrderPage(BOUGHT_ALONE), expectedText: '单间补差' },
  { path: unpaidOrderPage(COMPANION_UNPAID), expectedText: '等待支付' },
  { path: profilePage(`myTickets/MyTickets?id=${BOUGHT_ALONE}`), expectedText: '添加同行人' },

  // AI courses
  { path: profilePage('aiShortVideoList/AIShortVideoList'), expectedText: 'AI短视频创作实战课' },
  { path: profilePage(`aiShortVideo/Detail?id=${AI_COURSE}`), expectedText: '立即购买' },
  { path: profilePage(`aiShortVideo/SignUp?id=${AI_COURSE}`), expectedText: '合计：¥2580' },
  { path: profilePage(`aiShortVideo/AccMealOrder?ticketId=${AI_COURSE}`), expectedText: '餐费(可选)' },
  { path: profilePage(`aiShortVideo/AccMealOrderDetail?ticketId=${BOUGHT_AI_COURSE}`), expectedText: '支付时间' },

  // Electronic tickets
  { path: profilePage('ticketPurchase/TicketPurchase'), expectedText: '点击购买' },
  { path: electronicTicketPage(REFRESHER_ID.BOUGHT), expectedText: '住宿餐费报名' },
  {
    path: profilePage('signUp/SignUp?showTeacher=true'),
    localStorage: { ticketAdmin: JSON.stringify(STORED_TICKET) },
    expectedText: '点击选择助教老师',
  },
  { path: profilePage('teacherAssistants/TeacherAssistants?type=ticket'), expectedText: '林慧' },

  // Refunds of electronic tickets
  { path: refundFormPage(REFRESHER_ID.BOUGHT), expectedText: '陆晓雯' },
  { path: profilePage('resultDetail/ResultDetail?status=200'), expectedText: '退票申请已提交' },
  { path: profilePage('outMoney/OutMoney'), expectedText: '退票理由' },
])
