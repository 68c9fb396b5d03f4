import { pageList } from '../support/pageList.ts'

const sitting = (page: string) => `/pages/profile/exam/${page}`
const registering = (page: string) => `/pages/profile/examRegistration/${page}`

export default pageList([
  { address: registering('practicalClass/registrationList'), shows: '儿童照护专项能力考试' },
  { address: registering('practicalClass/index?id=1'), shows: '立即报名' },
  { address: registering('practicalClass/addRegInfo?certExamId=1'), shows: '合计：¥480' },
  { address: registering('practicalClass/orderInfo'), user: 9, shows: '等待支付' },
  { address: registering('voucher/index?id=1'), shows: '已过期' },
  { address: registering('examGuide/index?id=1'), user: 1, shows: '题库练习不限次数' },
  { address: sitting('questionBank?type=0'), shows: '单选题' },
  { address: sitting('examination?type=1'), shows: '单选题' },
  { address: sitting('result?type=2'), user: 10, shows: '领取证书' },
  { address: sitting('checkErrors?type=1'), user: 10, shows: '正确答案' },
])
