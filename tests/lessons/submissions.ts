import type { Page } from '@playwright/test'
import { circle } from '../../server/database/circle/posts.ts'
import { getSeedUser } from '../../server/core/users.ts'
import { progressOf } from '../../server/database/lessons/campProgress.ts'
import { submissionList, type SubmissionCase } from '../support/submissionList.ts'
import { onTop, tap } from '../support/onScreen.ts'

const MESSAGE = '今晚我们把客厅的灯调暗了，孩子自己去拿了绘本。'.repeat(5)
const QUIZZED = 7002

const message = (what: string, query: string): SubmissionCase => ({
  what,
  address: `/pages/home/replyMessage/replyMessage?${query}`,
  fill: (on) => onTop(on).getByRole('textbox').fill(MESSAGE),
  send: (on) => tap(on, '提交'),
  call: 'submitLesson',
  count: (db) => circle(db).posts.filter(({ content }) => content === MESSAGE).length,
  typed: MESSAGE,
})
const choose = (on: Page, answer: RegExp) => onTop(on).getByRole('radio', { name: answer }).click()

export default submissionList([
  message('a message about a course', 'id=2001&type=course&teacher=1'),
  message('a message in a team', 'id=7102&type=team'),
  {
    what: 'the quiz that unlocks a lesson',
    address: `/pages/home/zarvicTrainingAnswer/ZarvicTrainingAnswer?id=${QUIZZED}&trainingId=1`,
    async fill(on) {
      await choose(on, /收起电视和手机/)
      await choose(on, /每天都一样/)
    },
    send: (on) => tap(on, '提交答案'),
    call: 'answer/submitAnswer',
    count: (db) => Number(progressOf(db, getSeedUser(db, 0).userId).passed.has(QUIZZED)),
    typed: null,
  },
])
