import type { Page } from '@playwright/test'
import type { Database } from '../../server/core/database.ts'
import { examState } from '../../server/programme/exam.ts'
import { getClassStudents } from '../../server/database/practice/runs.ts'
import { countFish } from '../../server/database/programme/homework.ts'
import { studyRecords } from '../../server/database/programme/studyRecords.ts'
import { submissionList } from '../support/submissionList.ts'
import { onTop, tap, tapWith } from '../support/onScreen.ts'

const ME = 'activityId=401&studentId=401001'
const RECORD = '/pages/zarvic/record/Index?activityId=401&studentId=401001'
const CLASSMATE = 1
const longText = '我先蹲下来，听他把话说完。'.repeat(9)
const homeworkOn = (db: Database, contentId: number) =>
  studyRecords(db).homework.filter(({ student, content }) => student.id === 401001 && content.id === contentId).length
const homework = (db: Database, id: number) => studyRecords(db).homework.find((one) => one.id === id)!

async function fillAll(page: Page, text: string) {
  await onTop(page).getByRole('textbox').last().waitFor()
  for (const box of await onTop(page).getByRole('textbox').all()) await box.fill(text)
}

export default submissionList([
  {
    what: 'the homework of a lesson',
    address: `/pages/zarvic/homework/Edit?${ME}&contentId=40111&resourceType=IMG_TEXT&resourceId=2064&scheduleId=40157`,
    prepare: (db) => studyRecords(db).homeworkDrafts.clear(),
    fill: (page) => page.getByLabel('作业内容').fill(longText),
    send: (page) => tap(page, '提交作业'),
    call: 'saveHomework',
    count: (db) => homeworkOn(db, 40111),
    typed: longText,
  },
  {
    what: 'the seven steps of the older reframe form',
    address:
      '/pages/zarvic/training/Legacy?activityId=401&contentId=40113&resourceId=9252&scheduleId=40157&title=七步转念练习',
    fill: (page) => fillAll(page, '我听他说完'),
    send: (page) => tap(page, '提交训练结果'),
    call: 'saveHomework',
    count: (db) => homeworkOn(db, 40113),
    typed: '我听他说完',
  },
  {
    what: 'a reframe scene',
    address: `/pages/zarvic/training/Detail?${ME}&contentId=40118`,
    fill: (page) => fillAll(page, '他也怕我生气'),
    send: (page) => tap(page, '完成今天的转念'),
    call: 'training/submit',
    count: (db) =>
      studyRecords(db).reframeAnswers.filter(({ newExpression }) => newExpression === '他也怕我生气').length,
    typed: '他也怕我生气',
  },
  {
    what: 'the questionnaire',
    address: `/pages/zarvic/questionnaire/Detail?${ME}&scheduleId=40158&questionnaireId=9302&zarvicContentId=40119`,
    async fill(page) {
      await page.getByLabel('午休的时候').check()
      await page.getByLabel('蹲下来说话').check()
      await tap(page, '8')
      await onTop(page).getByRole('textbox').fill('谢谢老师')
    },
    send: (page) => tap(page, '提交问卷'),
    call: 'saveQuestionnaireAnswer',
    count: (db) =>
      studyRecords(db).questionnaireAnswers.filter(({ answers }) => String(answers).includes('谢谢老师')).length,
    typed: '谢谢老师',
  },
  {
    what: 'the enrolment profile',
    address: '/pages/zarvic/profile/Index?activityId=402',
    async fill(page) {
      await onTop(page).locator('[aria-required]').last().waitFor()
      for (const box of await onTop(page).locator('[aria-required]').all()) await box.fill('12')
      await page.getByPlaceholder('请输入姓名').first().fill('李小鹿')
    },
    send: (page) => tap(page, '提交资料'),
    call: 'profile/save',
    count: (db) => Number(studyRecords(db).profiles.has(402001)),
    typed: '李小鹿',
  },
  {
    what: 'the final exam',
    address: '/pages/zarvic/exam/Exam?activityId=402&studentId=402001',
    prepare: (db) => (examState(db).paperSize = 2),
    async fill(page) {
      await tap(page, '开始考试')
      await onTop(page).locator('.option').first().click()
      await tap(page, '下一题')
      await onTop(page).getByText('第 2 / 2 题').waitFor()
      await onTop(page).locator('.option').first().click()
    },
    send: (page) => tap(page, /^(提交试卷|重试提交)$/),
    call: 'exam/submit',
    count: (db) => studyRecords(db).examAttempts.filter(({ student }) => student.id === 402001).length,
    typed: '第 2 / 2 题',
  },
  {
    what: 'a comment on a homework',
    user: CLASSMATE,
    address: `${RECORD}&recordId=600061&recordType=COURSE`,
    async fill(page) {
      await tap(page, '写评论…')
      await page.getByLabel('评论内容').fill('写得真实，我也去试试')
    },
    send: (page) => tap(page, '发送'),
    call: 'postComment',
    count: (db) => homework(db, 600061).post.comments.length,
    typed: '写得真实，我也去试试',
  },
  {
    what: 'a reply in a thread',
    address: (db) =>
      `${RECORD}&recordId=600267&recordType=COURSE&commentId=${homework(db, 600267).post.comments[0].commentId}`,
    async fill(page) {
      await tap(page, '回复TA…')
      await page.getByLabel('评论内容').fill('谢谢你的鼓励')
    },
    send: (page) => tap(page, '发送'),
    call: 'replyComment',
    several: true,
    count: (db) => homework(db, 600267).post.comments[0].replies.length,
    typed: '谢谢你的鼓励',
  },
  {
    what: 'a fish with a message',
    user: CLASSMATE,
    address: `${RECORD}&recordId=600061&recordType=COURSE`,
    async fill(page) {
      await tap(page, '送小鱼')
      await page.getByLabel('写一句鼓励的话').fill('一起加油')
    },
    send: (page) => tap(page, '赠送 1 条小鱼'),
    call: 'sendFish',
    several: true,
    count: (db) => countFish(homework(db, 600061)),
    typed: '一起加油',
    except: { twice: 'a fish needs no words, so the next tap gives another one' },
    open: (page) => tap(page, '送小鱼'),
  },
  {
    what: 'a new cadre',
    address: '/pages/zarvic/class/Member?addStudent=true&classId=4011&activityId=401',
    async fill(page) {
      await tapWith(page, /^职位/)
      await tap(page, /^(确定|确认)$/)
      await tapWith(page, /^姓名/)
      await page.getByRole('checkbox', { name: '星星妈妈' }).click()
      await tap(page, '确定(1)')
    },
    send: (page) => tap(page, '保存'),
    call: 'updateStudentRole',
    count: (db) => Number(getClassStudents(db, 4011).some(({ name, roleId }) => name === '星星妈妈' && roleId > 0)),
  },
])
