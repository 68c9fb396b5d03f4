import type { Database } from '../../server/core/database.ts'
import { getStudyRecords } from '../../server/database/programme/studyRecords.ts'
import { pageList } from '../support/pageList.ts'
import {
  CONTENT,
  COURSE_MAP_PATH,
  CURRENT_PERIOD_ID,
  DISCUSSED_HOMEWORK_RECORD,
  EMPTY_PROFILE_PATH,
  EXAM_PATH,
  FINISHED_PERIOD_ID,
  FINISHED_STUDENT_ID,
  getHomeworkPath,
  getLessonPath,
  getPath,
  getRecordPath,
  HOME_PATH,
  MAIN_STUDENT,
  ONBOARDING_FINISHED,
  PERIOD_WITH_EXAM_ID,
  QUESTIONNAIRE_PATH,
  REFRAME_FORM_PATH,
  REFRAME_RECORD,
  REFRAME_SCENE_PATH,
} from './seedData.ts'

const activityId = CURRENT_PERIOD_ID
const CLASS_ID = 4011
const COACH_USER_ID = 1008

const REFRAME_FORM_TITLE = '七步转念练习'
const HOMEWORK_PATH = getRecordPath(DISCUSSED_HOMEWORK_RECORD)

function getFirstCommentId(db: Database): number {
  const homework = getStudyRecords(db).submittedHomework.find(({ id }) => id === DISCUSSED_HOMEWORK_RECORD.recordId)
  return homework!.post.comments[0].commentId
}

export default pageList([
  { path: HOME_PATH, localStorage: ONBOARDING_FINISHED, expectedText: '第8天 · 好好说话' },
  { path: COURSE_MAP_PATH, localStorage: ONBOARDING_FINISHED, expectedText: '共15个学习日' },
  { path: `/pages/practicalUser/zarvic/Zarvic?activityId=${PERIOD_WITH_EXAM_ID}`, expectedText: '开始学习' },
  { path: getLessonPath(CONTENT.audioLessonOfDay8), expectedText: '完整收听后再完成本节' },
  { path: getLessonPath(CONTENT.videoOfDay8), expectedText: '播放结束后自动完成' },
  { path: getHomeworkPath(CONTENT.articleOfDay7), expectedText: '至少 100 字' },
  { path: getPath('meeting/Detail', { ...MAIN_STUDENT, ...CONTENT.meetingOfDay1 }), expectedText: '本场会议已结束' },
  { path: QUESTIONNAIRE_PATH, expectedText: '填写进度' },
  { path: REFRAME_SCENE_PATH, expectedText: '试卷藏在书包最底下' },
  { path: `${REFRAME_FORM_PATH}&title=${REFRAME_FORM_TITLE}`, expectedText: REFRAME_FORM_TITLE },
  {
    path: `${REFRAME_FORM_PATH}&title=${REFRAME_FORM_TITLE}`.replace(
      'zarvic/training/Legacy',
      'practicalUser/zarvic/ZarvicReframeTraining',
    ),
    expectedText: REFRAME_FORM_TITLE,
  },
  { path: EMPTY_PROFILE_PATH, expectedText: '提交后不可修改' },
  { path: getPath('class/Index', { activityId }), expectedText: '5个小组' },
  { path: getPath('student/Index', MAIN_STUDENT), expectedText: '本期学习记录' },
  { path: getPath('student/Profile', MAIN_STUDENT), expectedText: '仅供教学指导查看' },
  { path: getPath('handbook/Index', { activityId }), expectedText: '复制当前内容' },
  { path: getPath('completion/Index', { activityId }), expectedText: '学员名单' },
  { path: HOMEWORK_PATH, expectedText: '全部评论' },
  { path: (db) => `${HOMEWORK_PATH}&commentId=${getFirstCommentId(db)}`, expectedText: '全部回复' },
  { path: getRecordPath(REFRAME_RECORD), expectedText: '分享给本班' },
  { path: EXAM_PATH, expectedText: '客观题自动判分' },
  {
    path: getPath('exam/Exam', { activityId: FINISHED_PERIOD_ID, studentId: FINISHED_STUDENT_ID }),
    expectedText: '历史考核档案',
  },
  { path: getPath('license/Index', { activityId: FINISHED_PERIOD_ID }), expectedText: '证书编号' },
  { path: getPath('license/Index', { activityId: PERIOD_WITH_EXAM_ID }), expectedText: '还差 6 分' },
  { path: getPath('points/Index', { activityId }), expectedText: '提交作业' },
  { path: getPath('ranking/Index', { activityId }), expectedText: '本期个人学习积分排行' },
  { path: getPath('my/Index', { activityId }), expectedText: '查看明细' },
  {
    path: getPath('class/Cadres', { activityId, classId: CLASS_ID, managementUserId: COACH_USER_ID }),
    expectedText: '学习委员',
  },
  {
    path: getPath('class/Member', { addStudent: 'true', classId: CLASS_ID, activityId }),
    expectedText: '请点击选择',
  },
  { path: getPath('class/MemberSelect', { classId: CLASS_ID }), expectedText: '果果妈妈' },
])
