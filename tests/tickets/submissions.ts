import { ratings } from '../../server/tickets/holders.endpoints.ts'
import { classTickets, findTicketForActivity } from '../../server/database/tickets/classTickets.ts'
import { applications } from '../../server/practice/applications.endpoints.ts'
import { submissionList } from '../support/submissionList.ts'
import { anyButton, onTop, press, tap } from '../support/onScreen.ts'
import { at } from '../training/walking.ts'

const RUN = 502
const STUDENT_ORDER = 85201
const students = at(`studentList/StudentList?orderId=${STUDENT_ORDER}`)

export default submissionList([
  {
    what: 'a voucher for a class',
    address: at('offlineSignUp/OfflineSignUp?payType=1017&activityId=501&strategyId=5'),
    fill: (on) => anyButton(on, '免费兑换').isEnabled(),
    send: (on) => tap(on, '免费兑换'),
    call: 'FreeConvertibility',
    count: (db) => Number(Boolean(findTicketForActivity(db, 1001, 501))),
    typed: null,
  },
  {
    what: 'a presale ticket on the older page',
    address: at('ticketSignUp/TicketSignUp?activityId=501&payType=6'),
    user: 3,
    fill: (on) => anyButton(on, '立即支付').isEnabled(),
    send: (on) => tap(on, '立即支付'),
    call: 'signUpForFree',
    count: (db) => Number(Boolean(findTicketForActivity(db, 1004, 501))),
    typed: null,
  },
  {
    what: 'the child who comes along',
    address: `/pages/practicalUser/addPassenger/AddPassenger?activityId=${RUN}&activiteType=1`,
    fill: (on) => onTop(on).getByLabel('姓名').fill('陆小小'),
    send: (on) => tap(on, '保存'),
    call: 'addOrEditCompanion',
    count: (db) => Number(findTicketForActivity(db, 1001, RUN)?.child?.name === '陆小小'),
  },
  {
    what: 'an application for the camp of cadres',
    address: '/pages/practicalUser/signUp/SignUp?type=cadres',
    async fill(on) {
      await onTop(on).getByPlaceholder('请输入姓名').fill('陆晓雯')
      await onTop(on).getByPlaceholder('请输入手机号').fill('13800001000')
      await on.getByRole('button', { name: /请选择助教/ }).click()
      await on.getByRole('radio').first().check()
      await press(on, '确认')
    },
    send: (on) => tap(on, '提交申请'),
    call: 'getPracticeApply',
    count: (db) => applications(db).length,
  },
  {
    what: 'the rating of an assistant',
    address: at('survey/Survey'),
    async fill(on) {
      await onTop(on).getByRole('textbox').fill('讲得很耐心')
      await onTop(on).getByRole('radio', { name: '4星' }).click()
    },
    send: (on) => tap(on, '提交'),
    call: 'submitAssistantScore',
    count: (db) => ratings(db).ofAssistant.size,
    typed: '讲得很耐心',
  },
  {
    what: 'a place that staff book for a student',
    address: students,
    fill: (on) => onTop(on).getByText('门票状态').waitFor(),
    async send(on) {
      await tap(on, '帮TA报名')
      await press(on, '确定')
    },
    call: 'helpOtherSignUp',
    count: (db) => classTickets(db).filter(({ order, activityId }) => order.id === STUDENT_ORDER && activityId).length,
    typed: null,
  },
  {
    what: 'a postponement',
    address: at('studentList/StudentList?orderId=85200'),
    fill: (on) => onTop(on).getByText('门票状态').waitFor(),
    async send(on) {
      await tap(on, '帮TA延期')
      await press(on, '延期')
    },
    call: 'adjournmentApplication',
    count: (db) => classTickets(db).filter(({ order, postponed }) => order.id === 85200 && postponed).length,
    typed: null,
  },
  {
    what: 'the sign-in on site',
    address: at(`offlineSignIn/OfflineSignIn?activityId=${RUN}&activityType=1`),
    fill: (on) => anyButton(on, '立即签到').isEnabled(),
    send: (on) => tap(on, '立即签到'),
    call: 'offlinePracticeSignIn',
    count: (db) => Number(Boolean(findTicketForActivity(db, 1001, RUN)?.signedInAt)),
    typed: null,
  },
])
