import { pageList } from '../support/pageList.ts'

const sitting = (page: string) => `/pages/profile/exam/${page}`
const registering = (page: string) => `/pages/profile/examRegistration/${page}`

export default pageList([
  { path: registering('practicalClass/registrationList'), expectedText: '儿童照护专项能力考试' },
  { path: registering('practicalClass/index?id=1'), expectedText: '立即报名' },
  { path: registering('practicalClass/addRegInfo?certExamId=1'), expectedText: '合计：¥480' },
  { path: registering('practicalClass/orderInfo'), user: 'unpaidExaminee', expectedText: '等待支付' },
  { path: registering('voucher/index?id=1'), expectedText: '已过期' },
  { path: registering('examGuide/index?id=1'), user: 'teamLeader', expectedText: '题库练习不限次数' },
  { path: sitting('questionBank?type=0'), expectedText: '单选题' },
  { path: sitting('examination?type=1'), expectedText: '单选题' },
  { path: sitting('result?type=2'), user: 'passedExaminee', expectedText: '领取证书' },
  { path: sitting('checkErrors?type=1'), user: 'passedExaminee', expectedText: '正确答案' },
])
