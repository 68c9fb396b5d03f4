import { pageList } from '../support/pageList.ts'

const ME = 'activityId=401&studentId=401001'
const started = { 'zarvic:onboarding:v1:401:401001': '1', 'zarvic:onboarding:v1:403:403001': '1' }
const lesson = (contentId: number, type: string, resourceId: number, day: number) =>
  `${ME}&contentId=${contentId}&resourceType=${type}&resourceId=${resourceId}&scheduleId=${40150 + day}`
const LEGACY = 'activityId=401&contentId=40113&resourceId=9252&scheduleId=40157&title=七步转念练习'

export default pageList([
  { address: '/pages/zarvic/home/Index?activityId=401', records: started, shows: '第8天 · 好好说话' },
  { address: '/pages/zarvic/home/Index?activityId=401&tab=course', records: started, shows: '共15个学习日' },
  { address: '/pages/practicalUser/zarvic/Zarvic?activityId=402', shows: '开始学习' },
  { address: `/pages/zarvic/course/Detail?${lesson(40115, 'COURSE', 2023, 8)}`, shows: '完整收听后再完成本节' },
  { address: `/pages/zarvic/course/Detail?${lesson(40116, 'VIDEO', 6006, 8)}`, shows: '播放结束后自动完成' },
  { address: `/pages/zarvic/homework/Edit?${lesson(40111, 'IMG_TEXT', 2064, 7)}`, shows: '至少 100 字' },
  { address: `/pages/zarvic/meeting/Detail?${lesson(40102, 'MEETING', 9101, 1)}`, shows: '本场会议已结束' },
  {
    address: `/pages/zarvic/questionnaire/Detail?${ME}&scheduleId=40158&questionnaireId=9302&zarvicContentId=40119`,
    shows: '填写进度',
  },
  { address: `/pages/zarvic/training/Detail?${ME}&contentId=40118`, shows: '试卷藏在书包最底下' },
  { address: `/pages/zarvic/training/Legacy?${LEGACY}`, shows: '七步转念练习' },
  { address: `/pages/practicalUser/zarvic/ZarvicReframeTraining?${LEGACY}`, shows: '七步转念练习' },
  { address: '/pages/zarvic/profile/Index?activityId=402', shows: '提交后不可修改' },
])
