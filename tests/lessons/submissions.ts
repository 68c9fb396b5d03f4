import type { Page } from '@playwright/test'
import { circle } from '../../server/database/circle/posts.ts'
import { getSeedUser } from '../../server/core/users.ts'
import { getCampProgress } from '../../server/database/lessons/campProgress.ts'
import { submissionList, type SubmissionCase } from '../support/submissionList.ts'
import { getTopPage, tap } from '../support/pageActions.ts'

const MESSAGE = '今晚我们把客厅的灯调暗了，孩子自己去拿了绘本。'.repeat(5)
const QUIZZED = 7002

const message = (what: string, query: string): SubmissionCase => ({
  title: what,
  path: `/pages/home/replyMessage/replyMessage?${query}`,
  fillForm: (on) => getTopPage(on).getByRole('textbox').fill(MESSAGE),
  submit: (on) => tap(on, '提交'),
  endpoint: 'submitLesson',
  countReceived: (db) => circle(db).posts.filter(({ content }) => content === MESSAGE).length,
  draftText: MESSAGE,
})
const choose = (on: Page, answer: RegExp) => getTopPage(on).getByRole('radio', { name: answer }).click()

export default submissionList([
  message('a message about a course', 'id=2001&type=course&teacher=1'),
  message('a message in a team', 'id=7102&type=team'),
  {
    title: 'the quiz that unlocks a lesson',
    path: `/pages/home/zarvicTrainingAnswer/ZarvicTrainingAnswer?id=${QUIZZED}&trainingId=1`,
    async fillForm(on) {
      await choose(on, /收起电视和手机/)
      await choose(on, /每天都一样/)
    },
    submit: (on) => tap(on, '提交答案'),
    endpoint: 'answer/submitAnswer',
    countReceived: (db) => Number(getCampProgress(db, getSeedUser(db, 'main').userId).passedQuizLessonIds.has(QUIZZED)),
    hasNoInput: true,
  },
])
