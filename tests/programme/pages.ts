/** Every page of the class programme, also under its older addresses. `tests/everyPage` opens each of them. */

import type { Database } from '../../server/core/database.ts'
import { getStudyRecords } from '../../server/database/programme/studyRecords.ts'
import { buildLink } from '../../src/navigation/route.ts'
import { COACH_USER_ID } from '../practice/seedData.ts'
import { definePages } from '../support/definePages.ts'
import {
  COURSE_MAP_PATH,
  EMPTY_PROFILE_PATH,
  EXAM_PATH,
  getHomeworkPath,
  getLessonPath,
  getProgrammePath,
  getRecordPath,
  HOME_PATH,
  QUESTIONNAIRE_PATH,
  REFRAME_FORM_PARAMS,
  REFRAME_FORM_PATH,
  REFRAME_SCENE_PATH,
} from './pagePaths.ts'
import {
  CLASS_ID,
  CONTENT,
  CURRENT_PERIOD_ID,
  DISCUSSED_HOMEWORK_RECORD,
  EXAM_PERIOD_ID,
  FINISHED_PERIOD_ID,
  MAIN_STUDENT,
  MAIN_STUDENT_IN_FINISHED_PERIOD,
  ONBOARDING_FINISHED,
  REFRAME_RECORD,
} from './seedData.ts'

/**
 * Query for entries about the period as a whole rather than one student. Entries that also need a
 * class id spread it into a longer query.
 */
const IN_CURRENT_PERIOD = { activityId: CURRENT_PERIOD_ID }

/**
 * Serves both as an entry of its own and as the start of the comment path, so the two entries
 * differ only in `commentId`.
 */
const DISCUSSED_HOMEWORK_PATH = getRecordPath(DISCUSSED_HOMEWORK_RECORD)
/**
 * The id of a comment is known only once there is a database, so this path can't be a constant
 * like the others. The list below receives the function itself, not its result.
 */
function getCommentPath(db: Database): string {
  // The `!` relies on the seed data: if no submitted homework has this `recordId`, `find` returns
  // `undefined` and the next line throws.
  const homework = getStudyRecords(db).submittedHomework.find(({ id }) => id === DISCUSSED_HOMEWORK_RECORD.recordId)!
  // The homework needs at least one comment. With an empty list, `firstComment` would be
  // `undefined`, and reading its `commentId` would throw.
  const [firstComment] = homework.post.comments
  // Joined with `&` because the record path already contains a query with the student and the
  // record.
  return `${DISCUSSED_HOMEWORK_PATH}&commentId=${firstComment.commentId}`
}

/**
 * Each entry pairs a path with a text that has to appear on that page. Where one page is listed
 * for two periods, the texts differ, so that they also tell the states apart: the license page
 * shows a certificate number for the finished period, but the missing points for the exam period.
 * The reframe form takes its expected text from the same parameters as its path, so both change
 * together. A new page needs an entry here to be opened with the others.
 */
export default definePages([
  // The home page of a period
  { path: HOME_PATH, localStorage: ONBOARDING_FINISHED, expectedText: '第8天 · 好好说话' },
  { path: COURSE_MAP_PATH, localStorage: ONBOARDING_FINISHED, expectedText: '共15个学习日' },

  // What students do on a learning day
  { path: getLessonPath(CONTENT.audioLessonOfDay8), expectedText: '完整收听后再完成本节' },
  { path: getLessonPath(CONTENT.videoOfDay8), expectedText: '播放结束后自动完成' },
  { path: getHomeworkPath(CONTENT.articleOfDay7), expectedText: '至少 100 字' },
  {
    path: getProgrammePath('meeting/Detail', { ...MAIN_STUDENT, ...CONTENT.meetingOfDay1 }),
    expectedText: '本场会议已结束',
  },
  { path: QUESTIONNAIRE_PATH, expectedText: '填写进度' },
  { path: REFRAME_SCENE_PATH, expectedText: '试卷藏在书包最底下' },
  { path: REFRAME_FORM_PATH, expectedText: REFRAME_FORM_PARAMS.title },
  { path: EMPTY_PROFILE_PATH, expectedText: '提交后不可修改' },

  // The class, its students and their records
  { path: getProgrammePath('class/Index', IN_CURRENT_PERIOD), expectedText: '5个小组' },
  { path: getProgrammePath('student/Index', MAIN_STUDENT), expectedText: '本期学习记录' },
  { path: getProgrammePath('student/Profile', MAIN_STUDENT), expectedText: '仅供教学指导查看' },
  { path: DISCUSSED_HOMEWORK_PATH, expectedText: '全部评论' },
  { path: getCommentPath, expectedText: '全部回复' },
  { path: getRecordPath(REFRAME_RECORD), expectedText: '分享给本班' },

  // For class officers
  { path: getProgrammePath('handbook/Index', IN_CURRENT_PERIOD), expectedText: '复制当前内容' },
  { path: getProgrammePath('completion/Index', IN_CURRENT_PERIOD), expectedText: '学员名单' },
  {
    path: getProgrammePath('class/Cadres', {
      ...IN_CURRENT_PERIOD,
      classId: CLASS_ID,
      managementUserId: COACH_USER_ID,
    }),
    expectedText: '学习委员',
  },
  {
    path: getProgrammePath('class/Member', { ...IN_CURRENT_PERIOD, addStudent: 'true', classId: CLASS_ID }),
    expectedText: '请点击选择',
  },
  { path: getProgrammePath('class/MemberSelect', { classId: CLASS_ID }), expectedText: '果果妈妈' },

  // The exam, the license and the points
  { path: EXAM_PATH, expectedText: '客观题自动判分' },
  { path: getProgrammePath('exam/Exam', MAIN_STUDENT_IN_FINISHED_PERIOD), expectedText: '历史考核档案' },
  { path: getProgrammePath('license/Index', { activityId: FINISHED_PERIOD_ID }), expectedText: '证书编号' },
  { path: getProgrammePath('license/Index', { activityId: EXAM_PERIOD_ID }), expectedText: '还差 6 分' },
  { path: getProgrammePath('points/Index', IN_CURRENT_PERIOD), expectedText: '提交作业' },
  { path: getProgrammePath('ranking/Index', IN_CURRENT_PERIOD), expectedText: '本期个人学习积分排行' },
  { path: getProgrammePath('my/Index', IN_CURRENT_PERIOD), expectedText: '查看明细' },

  // Older addresses of the home page and of the older reframe form, to which links may lead
  { path: `/pages/practicalUser/zarvic/Zarvic?activityId=${EXAM_PERIOD_ID}`, expectedText: '开始学习' },
  {
    path: buildLink('pages/practicalUser/zarvic/ZarvicReframeTraining', REFRAME_FORM_PARAMS),
    expectedText: REFRAME_FORM_PARAMS.title,
  },
])
