/** The pages for exams. `tests/everyPage` opens each of them. Ids and texts are from the seed data. */

import { EXAM_MODE } from '../../src/apis/records/exams.ts'
import { definePages } from '../support/definePages.ts'
import { profilePage } from '../support/routes.ts'

const examPage = (page: string) => profilePage(`exam/${page}`)
const registrationPage = (page: string) => profilePage(`examRegistration/${page}`)
const { PRACTICE, MOCK, FORMAL } = EXAM_MODE

export default definePages([
  { path: registrationPage('practicalClass/registrationList'), expectedText: '儿童照护专项能力考试' },
  { path: registrationPage('practicalClass/index?id=1'), expectedText: '立即报名' },
  // The price of 680 yuan, minus the user's voucher of 200 yuan.
  { path: registrationPage('practicalClass/addRegInfo?certExamId=1'), expectedText: '合计：¥480' },
  { path: registrationPage('practicalClass/orderInfo'), user: 'unpaidExaminee', expectedText: '等待支付' },
  { path: registrationPage('voucher/index?id=1'), expectedText: '已过期' },
  { path: registrationPage('examGuide/index?id=1'), user: 'teamLeader', expectedText: '题库练习不限次数' },
  { path: examPage(`questionBank?type=${PRACTICE}`), expectedText: '单选题' },
  { path: examPage(`examination?type=${MOCK}`), expectedText: '单选题' },
  { path: examPage(`result?type=${FORMAL}`), user: 'passedExaminee', expectedText: '领取证书' },
  { path: examPage(`checkErrors?type=${MOCK}`), user: 'passedExaminee', expectedText: '正确答案' },
])
