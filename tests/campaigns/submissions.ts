/**
 * The forms of campaigns and events. `tests/submissions` submits each of them while the response is lost, the server
 * rejects it, or the login has expired. `SubmissionCase` explains the fields.
 */

import { expect, type Page } from '@playwright/test'
import { getContestants } from '../../server/campaigns/contestants.ts'
import { getReleaseRegistrations } from '../../server/campaigns/releaseEvents.ts'
import { createPhoto, pickFromAlbum } from '../support/album.ts'
import { getTopPage, tap } from '../support/pageActions.ts'
import { defineSubmissions } from '../support/defineSubmissions.ts'

const RELEASE_EVENT_PATH = '/pages/home/releaseEvent/ReleaseEvent?activityId=41&shareCode=spring'

/** Selects an option for each required question. */
async function answerQuestionnaire(page: Page) {
  await getTopPage(page).getByLabel('4到6岁').click()
  await getTopPage(page).getByLabel('饮食与营养').click()
}

const submitQuestionnaire = (page: Page) => tap(page, '提交问卷领入场券')

export default defineSubmissions([
  {
    title: 'a comment on a story of the contest',
    path: '/pages/home/lectureTrain/LectureTrain?activityId=31',
    async fillForm(page) {
      await tap(page, '评论(4)') // In the seed data, only one story has four comments.
      await getTopPage(page).getByLabel('评论内容').fill('很受启发')
    },
    submit: (page) => tap(page, '发送'),
    endpoint: 'submitActivityComment',
    countSubmissions: (db) => getContestants(db).flatMap(({ comments }) => comments).length,
    draftText: '很受启发',
    // The button shows five comments if the server has already received the new one.
    reopenForm: (page) => tap(page, /^评论\([45]\)$/),
  },
  {
    title: 'the questionnaire for an entry ticket',
    path: RELEASE_EVENT_PATH,
    fillForm: answerQuestionnaire,
    submit: submitQuestionnaire,
    endpoint: 'releaseEvent/questionnaire',
    countSubmissions: (db) => getReleaseRegistrations(db).filter(({ answers }) => answers).length,
    skippedTests: {
      leavingPage: 'The app keeps the selected options as a draft. The test only finds drafts of texts.',
    },
  },
  {
    title: 'the name and the avatar for an entry ticket',
    path: RELEASE_EVENT_PATH,
    async fillForm(page) {
      await answerQuestionnaire(page)
      await submitQuestionnaire(page)
      await tap(page, /上传本人正面照片/)
      await pickFromAlbum(page, createPhoto('me'))
      await expect(getTopPage(page)).toContainText('更换照片')
      await getTopPage(page).getByLabel('入场券姓名').fill('林小鹿')
    },
    submit: (page) => tap(page, '制作入场券'),
    endpoint: 'releaseEvent/issue',
    countSubmissions: (db) => getReleaseRegistrations(db).filter(({ ticketNo }) => ticketNo).length,
    draftText: '林小鹿',
    // The page opens with the questionnaire, which still contains the answers. The form for the name follows it.
    reopenForm: submitQuestionnaire,
  },
])
