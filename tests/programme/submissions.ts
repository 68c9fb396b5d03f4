import type { Page } from '@playwright/test'
import type { Database } from '../../server/core/database.ts'
import { getClassStudents } from '../../server/database/practice/activities.ts'
import { countFish } from '../../server/database/programme/homework.ts'
import { getStudyRecords } from '../../server/database/programme/studyRecords.ts'
import { getExamState } from '../../server/programme/exam.ts'
import { getTopPage, tap, tapContaining } from '../support/pageActions.ts'
import { submissionList } from '../support/submissionList.ts'
import { fillAllInputs, fillProfile } from './forms.ts'
import {
  CLASSMATE,
  CONTENT,
  CURRENT_PERIOD_ID,
  DISCUSSED_HOMEWORK_RECORD,
  EMPTY_PROFILE_PATH,
  EXAM_PATH,
  EXAM_STUDENT,
  getHomeworkPath,
  getPath,
  getRecordPath,
  HOMEWORK_RECORD,
  MAIN_STUDENT,
  QUESTIONNAIRE_PATH,
  REFRAME_FORM_PATH,
  REFRAME_SCENE_PATH,
} from './seedData.ts'

const CLASS_ID = 4011
const HOMEWORK_TEXT = '我先蹲下来，听他把话说完。'.repeat(9)

const countOwnHomework = (db: Database, contentId: number) =>
  getStudyRecords(db).submittedHomework.filter(
    ({ student, contentItem }) => student.id === MAIN_STUDENT.studentId && contentItem.id === contentId,
  ).length
const getHomework = (db: Database, recordId: number) =>
  getStudyRecords(db).submittedHomework.find(({ id }) => id === recordId)!
const getFirstComment = (db: Database) => getHomework(db, DISCUSSED_HOMEWORK_RECORD.recordId).post.comments[0]
const chooseFirstOption = (page: Page) => getTopPage(page).locator('.option').first().click()

export default submissionList([
  {
    title: 'the homework of a lesson',
    path: getHomeworkPath(CONTENT.articleOfDay7),
    prepareDatabase: (db) => getStudyRecords(db).homeworkDrafts.clear(),
    fillForm: (page) => page.getByLabel('作业内容').fill(HOMEWORK_TEXT),
    submit: (page) => tap(page, '提交作业'),
    endpoint: 'saveHomework',
    countReceived: (db) => countOwnHomework(db, CONTENT.articleOfDay7.contentId),
    draftText: HOMEWORK_TEXT,
  },
  {
    title: 'the seven steps of the older reframe form',
    path: `${REFRAME_FORM_PATH}&title=七步转念练习`,
    fillForm: (page) => fillAllInputs(page, '我听他说完'),
    submit: (page) => tap(page, '提交训练结果'),
    endpoint: 'saveHomework',
    countReceived: (db) => countOwnHomework(db, CONTENT.reframeFormOfDay7.contentId),
    draftText: '我听他说完',
  },
  {
    title: 'a reframe scene',
    path: REFRAME_SCENE_PATH,
    fillForm: (page) => fillAllInputs(page, '他也怕我生气'),
    submit: (page) => tap(page, '完成今天的转念'),
    endpoint: 'training/submit',
    countReceived: (db) =>
      getStudyRecords(db).reframeAnswers.filter(({ newExpression }) => newExpression === '他也怕我生气').length,
    draftText: '他也怕我生气',
  },
  {
    title: 'the questionnaire',
    path: QUESTIONNAIRE_PATH,
    async fillForm(page) {
      await page.getByLabel('午休的时候').check()
      await page.getByLabel('蹲下来说话').check()
      await tap(page, '8')
      await getTopPage(page).getByRole('textbox').fill('谢谢老师')
    },
    submit: (page) => tap(page, '提交问卷'),
    endpoint: 'saveQuestionnaireAnswer',
    countReceived: (db) =>
      getStudyRecords(db).questionnaireAnswers.filter(({ answers }) => String(answers).includes('谢谢老师')).length,
    draftText: '谢谢老师',
  },
  {
    title: 'the enrollment profile',
    path: EMPTY_PROFILE_PATH,
    fillForm: (page) => fillProfile(page, '李小鹿'),
    submit: (page) => tap(page, '提交资料'),
    endpoint: 'profile/save',
    countReceived: (db) => Number(getStudyRecords(db).profilesByStudentId.has(EXAM_STUDENT.studentId)),
    draftText: '李小鹿',
  },
  {
    title: 'the final exam',
    path: EXAM_PATH,
    prepareDatabase(db) {
      getExamState(db).paperSize = 2
    },
    async fillForm(page) {
      await tap(page, '开始考试')
      await chooseFirstOption(page)
      await tap(page, '下一题')
      await getTopPage(page).getByText('第 2 / 2 题').waitFor()
      await chooseFirstOption(page)
    },
    submit: (page) => tap(page, /^(提交试卷|重试提交)$/),
    endpoint: 'exam/submit',
    countReceived: (db) =>
      getStudyRecords(db).examAttempts.filter(({ student }) => student.id === EXAM_STUDENT.studentId).length,
    draftText: '第 2 / 2 题',
  },
  {
    title: 'a comment on homework',
    user: CLASSMATE,
    path: getRecordPath(HOMEWORK_RECORD),
    async fillForm(page) {
      await tap(page, '写评论…')
      await page.getByLabel('评论内容').fill('写得真实，我也去试试')
    },
    submit: (page) => tap(page, '发送'),
    endpoint: 'postComment',
    countReceived: (db) => getHomework(db, HOMEWORK_RECORD.recordId).post.comments.length,
    draftText: '写得真实，我也去试试',
  },
  {
    title: 'a reply to a comment',
    path: (db) => `${getRecordPath(DISCUSSED_HOMEWORK_RECORD)}&commentId=${getFirstComment(db).commentId}`,
    async fillForm(page) {
      await tap(page, '回复TA…')
      await page.getByLabel('评论内容').fill('谢谢你的鼓励')
    },
    submit: (page) => tap(page, '发送'),
    endpoint: 'replyComment',
    isRepeatable: true,
    countReceived: (db) => getFirstComment(db).replies.length,
    draftText: '谢谢你的鼓励',
  },
  {
    title: 'a fish with a message',
    user: CLASSMATE,
    path: getRecordPath(HOMEWORK_RECORD),
    async fillForm(page) {
      await tap(page, '送小鱼')
      await page.getByLabel('写一句鼓励的话').fill('一起加油')
    },
    submit: (page) => tap(page, '赠送 1 条小鱼'),
    endpoint: 'sendFish',
    isRepeatable: true,
    countReceived: (db) => countFish(getHomework(db, HOMEWORK_RECORD.recordId)),
    draftText: '一起加油',
    skippedTests: { resubmitAfterReload: 'A fish needs no text, so the next tap gives another one.' },
    reopenForm: (page) => tap(page, '送小鱼'),
  },
  {
    title: 'a new cadre',
    path: getPath('class/Member', { addStudent: 'true', classId: CLASS_ID, activityId: CURRENT_PERIOD_ID }),
    async fillForm(page) {
      await tapContaining(page, /^职位/)
      await tap(page, /^(确定|确认)$/)
      await tapContaining(page, /^姓名/)
      await page.getByRole('checkbox', { name: '星星妈妈' }).click()
      await tap(page, '确定(1)')
    },
    submit: (page) => tap(page, '保存'),
    endpoint: 'updateStudentRole',
    countReceived: (db) =>
      Number(getClassStudents(db, CLASS_ID).some(({ name, roleId }) => name === '星星妈妈' && roleId > 0)),
  },
])
