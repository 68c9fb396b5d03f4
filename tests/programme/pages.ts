import type { Database } from '../../server/core/database.ts'
import { studyRecords } from '../../server/database/programme/studyRecords.ts'
import { pageList } from '../support/pageList.ts'

const ME = 'activityId=401&studentId=401001'
const started = { 'zarvic:onboarding:v1:401:401001': '1', 'zarvic:onboarding:v1:403:403001': '1' }
const lesson = (contentId: number, type: string, resourceId: number, day: number) =>
  `${ME}&contentId=${contentId}&resourceType=${type}&resourceId=${resourceId}&scheduleId=${40150 + day}`
const HOMEWORK = `/pages/zarvic/record/Index?${ME}&recordId=600267&recordType=COURSE`
const firstComment = (db: Database) =>
  studyRecords(db).homework.find(({ id }) => id === 600267)!.post.comments[0].commentId
const LEGACY = 'activityId=401&contentId=40113&resourceId=9252&scheduleId=40157&title=七步转念练习'

export default pageList([
  { path: '/pages/zarvic/home/Index?activityId=401', localStorage: started, expectedText: '第8天 · 好好说话' },
  { path: '/pages/zarvic/home/Index?activityId=401&tab=course', localStorage: started, expectedText: '共15个学习日' },
  { path: '/pages/practicalUser/zarvic/Zarvic?activityId=402', expectedText: '开始学习' },
  { path: `/pages/zarvic/course/Detail?${lesson(40115, 'COURSE', 2023, 8)}`, expectedText: '完整收听后再完成本节' },
  { path: `/pages/zarvic/course/Detail?${lesson(40116, 'VIDEO', 6006, 8)}`, expectedText: '播放结束后自动完成' },
  { path: `/pages/zarvic/homework/Edit?${lesson(40111, 'IMG_TEXT', 2064, 7)}`, expectedText: '至少 100 字' },
  { path: `/pages/zarvic/meeting/Detail?${lesson(40102, 'MEETING', 9101, 1)}`, expectedText: '本场会议已结束' },
  {
    path: `/pages/zarvic/questionnaire/Detail?${ME}&scheduleId=40158&questionnaireId=9302&zarvicContentId=40119`,
    expectedText: '填写进度',
  },
  { path: `/pages/zarvic/training/Detail?${ME}&contentId=40118`, expectedText: '试卷藏在书包最底下' },
  { path: `/pages/zarvic/training/Legacy?${LEGACY}`, expectedText: '七步转念练习' },
  { path: `/pages/practicalUser/zarvic/ZarvicReframeTraining?${LEGACY}`, expectedText: '七步转念练习' },
  { path: '/pages/zarvic/profile/Index?activityId=402', expectedText: '提交后不可修改' },
  { path: '/pages/zarvic/class/Index?activityId=401', expectedText: '5个小组' },
  { path: `/pages/zarvic/student/Index?${ME}`, expectedText: '本期学习记录' },
  { path: `/pages/zarvic/student/Profile?${ME}`, expectedText: '仅供教学指导查看' },
  { path: '/pages/zarvic/handbook/Index?activityId=401', expectedText: '复制当前内容' },
  { path: '/pages/zarvic/completion/Index?activityId=401', expectedText: '学员名单' },
  { path: HOMEWORK, expectedText: '全部评论' },
  { path: (db) => `${HOMEWORK}&commentId=${firstComment(db)}`, expectedText: '全部回复' },
  { path: `/pages/zarvic/record/Index?${ME}&recordId=600125&recordType=REFRAME_ANSWER`, expectedText: '分享给本班' },
  { path: '/pages/zarvic/exam/Exam?activityId=402&studentId=402001', expectedText: '客观题自动判分' },
  { path: '/pages/zarvic/exam/Exam?activityId=403&studentId=403001', expectedText: '历史考核档案' },
  { path: '/pages/zarvic/license/Index?activityId=403', expectedText: '证书编号' },
  { path: '/pages/zarvic/license/Index?activityId=402', expectedText: '还差 6 分' },
  { path: '/pages/zarvic/points/Index?activityId=401', expectedText: '提交作业' },
  { path: '/pages/zarvic/ranking/Index?activityId=401', expectedText: '本期个人学习积分排行' },
  { path: '/pages/zarvic/my/Index?activityId=401', expectedText: '查看明细' },
  { path: '/pages/zarvic/class/Cadres?activityId=401&classId=4011&managementUserId=1008', expectedText: '学习委员' },
  { path: '/pages/zarvic/class/Member?addStudent=true&classId=4011&activityId=401', expectedText: '请点击选择' },
  { path: '/pages/zarvic/class/MemberSelect?classId=4011', expectedText: '果果妈妈' },
])
