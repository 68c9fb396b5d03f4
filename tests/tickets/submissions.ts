import { ratings } from '../../server/tickets/ratings.endpoints.ts'
import { classTickets, findTicketForActivity } from '../../server/database/tickets/classTickets.ts'
import { applications } from '../../server/practice/applications.endpoints.ts'
import { submissionList } from '../support/submissionList.ts'
import { getButtonAnywhere, getTopPage, tapAnywhere, tap } from '../support/pageActions.ts'
import { profilePage } from '../support/routes.ts'

const RUN = 502
const STUDENT_ORDER = 85201
const students = profilePage(`studentList/StudentList?orderId=${STUDENT_ORDER}`)

export default submissionList([
  {
    title: 'a voucher for a class',
    path: profilePage('offlineSignUp/OfflineSignUp?payType=1017&activityId=501&strategyId=5'),
    fillForm: (on) => getButtonAnywhere(on, '免费兑换').isEnabled(),
    submit: (on) => tap(on, '免费兑换'),
    endpoint: 'FreeConvertibility',
    countReceived: (db) => Number(Boolean(findTicketForActivity(db, 1001, 501))),
    hasNoInput: true,
  },
  {
    title: 'a presale ticket on the older page',
    path: profilePage('ticketSignUp/TicketSignUp?activityId=501&payType=6'),
    user: 'learner',
    fillForm: (on) => getButtonAnywhere(on, '立即支付').isEnabled(),
    submit: (on) => tap(on, '立即支付'),
    endpoint: 'signUpForFree',
    countReceived: (db) => Number(Boolean(findTicketForActivity(db, 1004, 501))),
    hasNoInput: true,
  },
  {
    title: 'the child who comes along',
    path: `/pages/practicalUser/addPassenger/AddPassenger?activityId=${RUN}&activiteType=1`,
    fillForm: (on) => getTopPage(on).getByLabel('姓名').fill('陆小小'),
    submit: (on) => tap(on, '保存'),
    endpoint: 'addOrEditCompanion',
    countReceived: (db) => Number(findTicketForActivity(db, 1001, RUN)?.child?.name === '陆小小'),
  },
  {
    title: 'an application for the camp of cadres',
    path: '/pages/practicalUser/signUp/SignUp?type=cadres',
    async fillForm(on) {
      await getTopPage(on).getByPlaceholder('请输入姓名').fill('陆晓雯')
      await getTopPage(on).getByPlaceholder('请输入手机号').fill('13800001000')
      await on.getByRole('button', { name: /请选择助教/ }).click()
      await on.getByRole('radio').first().check()
      await tapAnywhere(on, '确认')
    },
    submit: (on) => tap(on, '提交申请'),
    endpoint: 'getPracticeApply',
    countReceived: (db) => applications(db).length,
  },
  {
    title: 'the rating of an assistant',
    path: profilePage('survey/Survey'),
    async fillForm(on) {
      await getTopPage(on).getByRole('textbox').fill('讲得很耐心')
      await getTopPage(on).getByRole('radio', { name: '4星' }).click()
    },
    submit: (on) => tap(on, '提交'),
    endpoint: 'submitAssistantScore',
    countReceived: (db) => ratings(db).ofAssistant.size,
    draftText: '讲得很耐心',
  },
  {
    title: 'a place that staff book for a student',
    path: students,
    fillForm: (on) => getTopPage(on).getByText('门票状态').waitFor(),
    async submit(on) {
      await tap(on, '帮TA报名')
      await tapAnywhere(on, '确定')
    },
    endpoint: 'helpOtherSignUp',
    countReceived: (db) =>
      classTickets(db).filter(({ order, activityId }) => order.id === STUDENT_ORDER && activityId).length,
    hasNoInput: true,
  },
  {
    title: 'a postponement',
    path: profilePage('studentList/StudentList?orderId=85200'),
    fillForm: (on) => getTopPage(on).getByText('门票状态').waitFor(),
    async submit(on) {
      await tap(on, '帮TA延期')
      await tapAnywhere(on, '延期')
    },
    endpoint: 'adjournmentApplication',
    countReceived: (db) =>
      classTickets(db).filter(({ order, isPostponed }) => order.id === 85200 && isPostponed).length,
    hasNoInput: true,
  },
  {
    title: 'the sign-in on site',
    path: profilePage(`offlineSignIn/OfflineSignIn?activityId=${RUN}&activityType=1`),
    fillForm: (on) => getButtonAnywhere(on, '立即签到').isEnabled(),
    submit: (on) => tap(on, '立即签到'),
    endpoint: 'offlinePracticeSignIn',
    countReceived: (db) => Number(Boolean(findTicketForActivity(db, 1001, RUN)?.signedInAt)),
    hasNoInput: true,
  },
])
