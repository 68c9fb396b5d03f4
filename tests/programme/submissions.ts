/**
 * Every form of the class programme. `tests/submissions` submits each of them while something goes wrong, and explains
 * the options.
 */

import type { Page } from '@playwright/test'
import type { Database } from '../../server/core/database.ts'
import { getClassStudents } from '../../server/database/practice/activities.ts'
import { countFish } from '../../server/database/programme/homework.ts'
import { getStudyRecords } from '../../server/database/programme/studyRecords.ts'
import { getExamState } from '../../server/programme/exam.ts'
import { getTopPage, tap } from '../support/pageActions.ts'
import { defineSubmissions } from '../support/defineSubmissions.ts'
import {
  answerRequiredQuestions,
  fillAllInputs,
  fillOfficerForm,
  fillProfile,
  HOMEWORK_TEXT,
  NEW_OFFICER,
} from './forms.ts'
import {
  EMPTY_PROFILE_PATH,
  EXAM_PATH,
  getHomeworkPath,
  getProgrammePath,
  getRecordPath,
  QUESTIONNAIRE_PATH,
  REFRAME_FORM_PATH,
  REFRAME_SCENE_PATH,
} from './pagePaths.ts'
import {
  CLASS_ID,
  CLASSMATE_USER,
  CONTENT,
  CURRENT_PERIOD_ID,
  DISCUSSED_HOMEWORK_RECORD,
  HOMEWORK_RECORD,
  MAIN_STUDENT,
  MAIN_STUDENT_IN_EXAM_PERIOD,
} from './seedData.ts'

/**
 * Most of these texts are used twice in an entry: `fillForm` types them, and `draftText` names
 * what has to be found again. Some also identify the new record in the database.
 */
const REFRAME_FORM_TEXT = '我听他说完'
const REFRAME_SCENE_TEXT = '他也怕我生气'
const QUESTIONNAIRE_TEXT = '谢谢老师'
const PROFILE_NAME = '李小鹿'
const COMMENT = '写得真实，我也去试试'
const REPLY = '谢谢你的鼓励'
const FISH_MESSAGE = '一起加油'

/**
 * Two forms below send `saveHomework`, so the content id is needed to keep their counts apart.
 */
const countOwnHomework = (db: Database, contentId: number) =>
  getStudyRecords(db).submittedHomework.filter(
    ({ student, contentItem }) => student.id === MAIN_STUDENT.studentId && contentItem.id === contentId,
  ).length
/**
 * The record has to exist in the seed data. With an unknown id the callers would fail on reading
 * `post`.
 */
const getHomework = (db: Database, recordId: number) =>
  getStudyRecords(db).submittedHomework.find(({ id }) => id === recordId)!
/**
 * Looks the comment up again on each call, so a count taken after a submission sees the new
 * replies.
 */
const getFirstComment = (db: Database) => getHomework(db, DISCUSSED_HOMEWORK_RECORD.recordId).post.comments[0]
const chooseFirstOption = (page: Page) => getTopPage(page).locator('.option').first().click()

export default defineSubmissions([
  {
    title: 'the homework of a lesson',
    path: getHomeworkPath(CONTENT.articleOfDay7),
    // The seed data contains a draft of this homework, but the form has to be empty at first.
    prepareDatabase: (db) => getStudyRecords(db).homeworkDrafts.clear(),
    fillForm: (page) => page.getByLabel('作业内容').fill(HOMEWORK_TEXT),
    submit: (page) => tap(page, '提交作业'),
    endpoint: 'saveHomework',
    countSubmissions: (db) => countOwnHomework(db, CONTENT.articleOfDay7.contentId),
    draftText: HOMEWORK_TEXT,
  },
  {
    title: 'the seven steps of the older reframe form',
    path: REFRAME_FORM_PATH,
    // Puts the same text into each input, so no step is left empty and the draft can be recognised
    // by a single text.
    fillForm: (page) => fillAllInputs(page, REFRAME_FORM_TEXT),
    submit: (page) => tap(page, '提交训练结果'),
    endpoint: 'saveHomework',
    countSubmissions: (db) => countOwnHomework(db, CONTENT.reframeFormOfDay7.contentId),
    draftText: REFRAME_FORM_TEXT,
  },
  {
    title: 'a reframe scene',
    path: REFRAME_SCENE_PATH,
    fillForm: (page) => fillAllInputs(page, REFRAME_SCENE_TEXT),
    submit: (page) => tap(page, '完成今天的转念'),
    endpoint: 'training/submit',
    // Finds the answers by their text and not by the student, so a seed answer with the same
    // `newExpression` would be counted too.
    countSubmissions: (db) =>
      getStudyRecords(db).reframeAnswers.filter(({ newExpression }) => newExpression === REFRAME_SCENE_TEXT).length,
    draftText: REFRAME_SCENE_TEXT,
  },
  {
    title: 'the questionnaire',
    path: QUESTIONNAIRE_PATH,
    // The required questions alone would be enough to submit. The text is added because both the
    // draft and the count are recognised by it. `fill` needs exactly one text box on the page,
    // otherwise Playwright reports an error.
    async fillForm(page) {
      await answerRequiredQuestions(page)
      await getTopPage(page).getByRole('textbox').fill(QUESTIONNAIRE_TEXT)
    },
    submit: (page) => tap(page, '提交问卷'),
    endpoint: 'saveQuestionnaireAnswer',
    // `includes` compares whole answers and not parts of them, so the stored answer has to equal
    // the text exactly.
    countSubmissions: (db) =>
      getStudyRecords(db).questionnaireAnswers.filter(({ answers }) => answers.includes(QUESTIONNAIRE_TEXT)).length,
    draftText: QUESTIONNAIRE_TEXT,
  },
  {
    title: 'the enrollment profile',
    path: EMPTY_PROFILE_PATH,
    fillForm: (page) => fillProfile(page, PROFILE_NAME),
    submit: (page) => tap(page, '提交资料'),
    endpoint: 'profile/save',
    // The student has only one profile.
    countSubmissions: (db) =>
      getStudyRecords(db).profilesByStudentId.has(MAIN_STUDENT_IN_EXAM_PERIOD.studentId) ? 1 : 0,
    draftText: PROFILE_NAME,
  },
  {
    title: 'the final exam',
    path: EXAM_PATH,
    // Two questions keep the exam short. The number has to be set before the exam starts, and
    // `fillForm` and `draftText` both rely on it through `第 2 / 2 题`.
    prepareDatabase(db) {
      getExamState(db).paperSize = 2
    },
    // Waiting for the second question matters: without it, the second choice could still hit an
    // option of the first question, and the second would stay unanswered.
    async fillForm(page) {
      await tap(page, '开始考试')
      await chooseFirstOption(page)
      await tap(page, '下一题')
      await getTopPage(page).getByText('第 2 / 2 题').waitFor()
      await chooseFirstOption(page)
    },
    // The label of the button changes after a failed attempt.
    submit: (page) => tap(page, /^(提交试卷|重试提交)$/),
    endpoint: 'exam/submit',
    // Counts each attempt of the student, whatever its result.
    countSubmissions: (db) =>
      getStudyRecords(db).examAttempts.filter(({ student }) => student.id === MAIN_STUDENT_IN_EXAM_PERIOD.studentId)
        .length,
    // The student types nothing, but the page opens at the same question again.
    draftText: '第 2 / 2 题',
  },
  {
    title: 'a comment on homework',
    user: CLASSMATE_USER,
    path: getRecordPath(HOMEWORK_RECORD),
    // The input belongs to a sheet that has to be opened first.
    async fillForm(page) {
      await tap(page, '写评论…')
      await page.getByLabel('评论内容').fill(COMMENT)
    },
    submit: (page) => tap(page, '发送'),
    endpoint: 'postComment',
    // Counts the comments of all users on this record, including those it had before the test.
    countSubmissions: (db) => getHomework(db, HOMEWORK_RECORD.recordId).post.comments.length,
    draftText: COMMENT,
  },
  {
    title: 'a reply to a comment',
    // The path is a function because the id of the comment has to be read from the database of the
    // running test.
    path: (db) => `${getRecordPath(DISCUSSED_HOMEWORK_RECORD)}&commentId=${getFirstComment(db).commentId}`,
    async fillForm(page) {
      await tap(page, '回复TA…')
      await page.getByLabel('评论内容').fill(REPLY)
    },
    submit: (page) => tap(page, '发送'),
    endpoint: 'replyComment',
    // Users can write several comments, too. But the app sends both with the same code, so only replies are tested for
    // this.
    isRepeatable: true,
    // Replies are counted on the same comment that the path opens, so the two must keep using
    // `getFirstComment`.
    countSubmissions: (db) => getFirstComment(db).replies.length,
    draftText: REPLY,
  },
  {
    title: 'a fish with a message',
    user: CLASSMATE_USER,
    path: getRecordPath(HOMEWORK_RECORD),
    async fillForm(page) {
      await tap(page, '送小鱼')
      await page.getByLabel('写一句鼓励的话').fill(FISH_MESSAGE)
    },
    // The label names the number of fish. It matches as long as `fillForm` leaves the choice at
    // one.
    submit: (page) => tap(page, '赠送 1 条小鱼'),
    endpoint: 'sendFish',
    isRepeatable: true,
    // Counts fish and not messages. As each submission gives one fish, the count grows by one each
    // time.
    countSubmissions: (db) => countFish(getHomework(db, HOMEWORK_RECORD.recordId)),
    draftText: FISH_MESSAGE,
    skippedTests: { resubmitAfterReload: 'The message is optional, so the same button then gives another fish.' },
    // The drafts of comments and replies are visible on the page, but this one only in its sheet.
    reopenForm: (page) => tap(page, '送小鱼'),
  },
  {
    title: 'a new class officer',
    path: getProgrammePath('class/Member', { addStudent: 'true', classId: CLASS_ID, activityId: CURRENT_PERIOD_ID }),
    fillForm: fillOfficerForm,
    submit: (page) => tap(page, '保存'),
    // The app keeps no draft of this form, so there is no `draftText`.
    endpoint: 'updateStudentRole',
    // The name alone is not enough: a student of the class with this name but with `roleId` 0 is
    // not counted as an officer.
    countSubmissions: (db) =>
      getClassStudents(db, CLASS_ID).filter(({ name, roleId }) => name === NEW_OFFICER.name && roleId > 0).length,
  },
])
