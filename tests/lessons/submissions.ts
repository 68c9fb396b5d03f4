/** What users can submit on the pages of lessons. `tests/submissions` submits each of these while something goes wrong. */

import type { Page } from '@playwright/test'
import { getSeedUser } from '../../server/core/users.ts'
import { getAllPosts } from '../../server/database/circle/posts.ts'
import { getCampProgress } from '../../server/database/lessons/campProgress.ts'
import { getTopPage, tap } from '../support/pageActions.ts'
import { defineSubmissions, type SubmissionCase } from '../support/defineSubmissions.ts'

/** A text with the 100 characters that a message needs. */
const MESSAGE = '今晚我们把客厅的灯调暗了，孩子自己去拿了绘本。'.repeat(5)

/** Creates the submission of a message. `pageQuery` tells the page for writing what the message is about. */
const createMessageCase = (title: string, pageQuery: string): SubmissionCase => ({
  title,
  path: `/pages/home/replyMessage/replyMessage?${pageQuery}`,
  fillForm: (page) => getTopPage(page).getByRole('textbox').fill(MESSAGE),
  submit: (page) => tap(page, '提交'),
  endpoint: 'submitLesson',
  // The mock server keeps all messages with the posts of the learning circle, also those about team courses.
  countSubmissions: (db) => getAllPosts(db).filter(({ content }) => content === MESSAGE).length,
  draftText: MESSAGE,
})

/** A lesson whose quiz is open, because the user `main` has finished the lesson before it. */
const QUIZ_LESSON_ID = 7002
const chooseAnswer = (page: Page, answer: string) => getTopPage(page).getByRole('radio', { name: answer }).click()

export default defineSubmissions([
  // Teacher 1 stands for the platform, for whose courses messages need 100 characters.
  createMessageCase('a message about a course', 'id=2001&type=course&teacher=1'),
  createMessageCase('a message about a team course', 'id=7102&type=team'),
  {
    title: 'the quiz that unlocks a camp lesson',
    path: `/pages/home/zarvicTrainingAnswer/ZarvicTrainingAnswer?id=${QUIZ_LESSON_ID}&trainingId=1`,
    async fillForm(page) {
      await chooseAnswer(page, '收起电视和手机')
      await chooseAnswer(page, '每天都一样')
    },
    submit: (page) => tap(page, '提交答案'),
    endpoint: 'answer/submitAnswer',
    countSubmissions(db) {
      const { lessonIdsWithPassedQuiz } = getCampProgress(db, getSeedUser(db, 'main').userId)
      // The server doesn't count how often the user has passed the quiz.
      return lessonIdsWithPassedQuiz.has(QUIZ_LESSON_ID) ? 1 : 0
    },
    skippedTests: { leavingPage: 'The phone keeps the chosen answers. The test only finds drafts of texts.' },
  },
])
