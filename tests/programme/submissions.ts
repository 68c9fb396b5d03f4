import type { Page } from '@playwright/test'
import type { Database } from '../../server/core/database.ts'
import { examState } from '../../server/programme/exam.ts'
import { getClassStudents } from '../../server/database/practice/activities.ts'
import { countFish } from '../../server/database/programme/homework.ts'
import { studyRecords } from '../../server/database/programme/studyRecords.ts'
import { submissionList } from '../support/submissionList.ts'
import { getTopPage, tap, tapContaining } from '../support/pageActions.ts'

const ME = 'activityId=401&studentId=401001'
const RECORD = '/pages/zarvic/record/Index?activityId=401&studentId=401001'
const CLASSMATE = 1
const longText = '我先蹲下来，听他把话说完。'.repeat(9)
const homeworkOn = (db: Database, contentId: number) =>
  studyRecords(db).homework.filter(({ student, content }) => student.id === 401001 && content.id === contentId).length
const homework = (db: Database, id: number) => studyRecords(db).homework.find((one) => one.id === id)!

async function fillAll(page: Page, text: string) {
  await getTopPage(page).getByRole('textbox').last().waitFor()
  for (const box of await getTopPage(page).getByRole('textbox').all()) await box.fill(text)
}

export default submissionList([
  {
    title: 'the homework of a lesson',
    path: `/pages/zarvic/homework/Edit?${ME}&contentId=40111&resourceType=IMG_TEXT&resourceId=2064&scheduleId=40157`,
    prepareDatabase: (db) => studyRecords(db).homeworkDrafts.clear(),
    fillForm: (page) => page.getByLabel('作业内容').fill(longText),
    submit: (page) => tap(page, '提交作业'),
    endpoint: 'saveHomework',
    countReceived: (db) => homeworkOn(db, 40111),
    draftText: longText,
  },
  {
    title: 'the seven steps of the older reframe form',
    path: '/pages/zarvic/training/Legacy?activityId=401&contentId=40113&resourceId=9252&scheduleId=40157&title=七步转念练习',
    fillForm: (page) => fillAll(page, '我听他说完'),
    submit: (page) => tap(page, '提交训练结果'),
    endpoint: 'saveHomework',
    countReceived: (db) => homeworkOn(db, 40113),
    draftText: '我听他说完',
  },
  {
    title: 'a reframe scene',
    path: `/pages/zarvic/training/Detail?${ME}&contentId=40118`,
    fillForm: (page) => fillAll(page, '他也怕我生气'),
    submit: (page) => tap(page, '完成今天的转念'),
    endpoint: 'training/submit',
    countReceived: (db) =>
      studyRecords(db).reframeAnswers.filter(({ newExpression }) => newExpression === '他也怕我生气').length,
    draftText: '他也怕我生气',
  },
  {
    title: 'the questionnaire',
    path: `/pages/zarvic/questionnaire/Detail?${ME}&scheduleId=40158&questionnaireId=9302&zarvicContentId=40119`,
    async fillForm(page) {
      await page.getByLabel('午休的时候').check()
      await page.getByLabel('蹲下来说话').check()
      await tap(page, '8')
      await getTopPage(page).getByRole('textbox').fill('谢谢老师')
    },
    submit: (page) => tap(page, '提交问卷'),
    endpoint: 'saveQuestionnaireAnswer',
    countReceived: (db) =>
      studyRecords(db).questionnaireAnswers.filter(({ answers }) => String(answers).includes('谢谢老师')).length,
    draftText: '谢谢老师',
  },
  {
    title: 'the enrolment profile',
    path: '/pages/zarvic/profile/Index?activityId=402',
    async fillForm(page) {
      await getTopPage(page).locator('[aria-required]').last().waitFor()
      for (const box of await getTopPage(page).locator('[aria-required]').all()) await box.fill('12')
      await page.getByPlaceholder('请输入姓名').first().fill('李小鹿')
    },
    submit: (page) => tap(page, '提交资料'),
    endpoint: 'profile/save',
    countReceived: (db) => Number(studyRecords(db).profiles.has(402001)),
    draftText: '李小鹿',
  },
  {
    title: 'the final exam',
    path: '/pages/zarvic/exam/Exam?activityId=402&studentId=402001',
    prepareDatabase: (db) => (examState(db).paperSize = 2),
    async fillForm(page) {
      await tap(page, '开始考试')
      await getTopPage(page).locator('.option').first().click()
      await tap(page, '下一题')
      await getTopPage(page).getByText('第 2 / 2 题').waitFor()
      await getTopPage(page).locator('.option').first().click()
    },
    submit: (page) => tap(page, /^(提交试卷|重试提交)$/),
    endpoint: 'exam/submit',
    countReceived: (db) => studyRecords(db).examAttempts.filter(({ student }) => student.id === 402001).length,
    draftText: '第 2 / 2 题',
  },
  {
    title: 'a comment on a homework',
    user: CLASSMATE,
    path: `${RECORD}&recordId=600061&recordType=COURSE`,
    async fillForm(page) {
      await tap(page, '写评论…')
      await page.getByLabel('评论内容').fill('写得真实，我也去试试')
    },
    submit: (page) => tap(page, '发送'),
    endpoint: 'postComment',
    countReceived: (db) => homework(db, 600061).post.comments.length,
    draftText: '写得真实，我也去试试',
  },
  {
    title: 'a reply in a thread',
    path: (db) =>
      `${RECORD}&recordId=600267&recordType=COURSE&commentId=${homework(db, 600267).post.comments[0].commentId}`,
    async fillForm(page) {
      await tap(page, '回复TA…')
      await page.getByLabel('评论内容').fill('谢谢你的鼓励')
    },
    submit: (page) => tap(page, '发送'),
    endpoint: 'replyComment',
    isRepeatable: true,
    countReceived: (db) => homework(db, 600267).post.comments[0].replies.length,
    draftText: '谢谢你的鼓励',
  },
  {
    title: 'a fish with a message',
    user: CLASSMATE,
    path: `${RECORD}&recordId=600061&recordType=COURSE`,
    async fillForm(page) {
      await tap(page, '送小鱼')
      await page.getByLabel('写一句鼓励的话').fill('一起加油')
    },
    submit: (page) => tap(page, '赠送 1 条小鱼'),
    endpoint: 'sendFish',
    isRepeatable: true,
    countReceived: (db) => countFish(homework(db, 600061)),
    draftText: '一起加油',
    skippedTests: { resubmitAfterReload: 'A fish needs no text, so the next tap gives another one.' },
    reopenForm: (page) => tap(page, '送小鱼'),
  },
  {
    title: 'a new cadre',
    path: '/pages/zarvic/class/Member?addStudent=true&classId=4011&activityId=401',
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
      Number(getClassStudents(db, 4011).some(({ name, roleId }) => name === '星星妈妈' && roleId > 0)),
  },
])
