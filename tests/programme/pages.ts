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
  { address: '/pages/zarvic/class/Index?activityId=401', shows: '5个小组' },
  { address: `/pages/zarvic/student/Index?${ME}`, shows: '本期学习记录' },
  { address: `/pages/zarvic/student/Profile?${ME}`, shows: '仅供教学指导查看' },
  { address: '/pages/zarvic/handbook/Index?activityId=401', shows: '复制当前内容' },
  { address: '/pages/zarvic/completion/Index?activityId=401', shows: '学员名单' },
  { address: HOMEWORK, shows: '全部评论' },
  { address: (db) => `${HOMEWORK}&commentId=${firstComment(db)}`, shows: '全部回复' },
  { address: `/pages/zarvic/record/Index?${ME}&recordId=600125&recordType=REFRAME_ANSWER`, shows: '分享给本班' },
  { address: '/pages/zarvic/exam/Exam?activityId=402&studentId=402001', shows: '客观题自动判分' },
  { address: '/pages/zarvic/exam/Exam?activityId=403&studentId=403001', shows: '历史考核档案' },
  { address: '/pages/zarvic/license/Index?activityId=403', shows: '证书编号' },
  { address: '/pages/zarvic/license/Index?activityId=402', shows: '还差 6 分' },
  { address: '/pages/zarvic/points/Index?activityId=401', shows: '提交作业' },
  { address: '/pages/zarvic/ranking/Index?activityId=401', shows: '本期个人学习积分排行' },
  { address: '/pages/zarvic/my/Index?activityId=401', shows: '查看明细' },
  { address: '/pages/zarvic/class/Cadres?activityId=401&classId=4011&managementUserId=1008', shows: '学习委员' },
  { address: '/pages/zarvic/class/Member?addStudent=true&classId=4011&activityId=401', shows: '请点击选择' },
  { address: '/pages/zarvic/class/MemberSelect?classId=4011', shows: '果果妈妈' },
])
