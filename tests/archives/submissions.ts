/**
 * The forms with which volunteers keep archives about their consultees, the people whom they advise, and the form for
 * becoming a volunteer. `tests/submissions` submits each of them while something goes wrong. `defineSubmissions` explains
 * the options.
 */

import type { Page } from '@playwright/test'
import { getArchives } from '../../server/archives/archives.ts'
import type { Database } from '../../server/core/database.ts'
import { getSeedUser } from '../../server/core/users.ts'
import { hasRole } from '../../server/database/account/roles.ts'
import { addPhotos } from '../support/album.ts'
import { getTopPage, tap } from '../support/pageActions.ts'
import { defineSubmissions } from '../support/defineSubmissions.ts'
import { fillPersonalData, getField } from './personForm.ts'
import { CONSULTEE_ID, NEW_PHONE } from './seedData.ts'

const CHANGED_NAME = '王小梅'
const APPLICANT_NAME = '许暖'

const countArchiveEntries = (db: Database) => getArchives(db).entries.length

/** Answers the three required questions of the form for archive entries. */
async function answerQuestions(page: Page) {
  await getTopPage(page).getByRole('radio', { name: '小学' }).check()
  await getTopPage(page).getByRole('checkbox', { name: '饮食营养' }).click()
  await getTopPage(page).getByPlaceholder('点此输入').fill('不爱吃青菜')
}

export default defineSubmissions([
  {
    title: 'an archive entry about a new consultee',
    path: '/pages/profile/addFile/AddFile',
    async fillForm(page) {
      await fillPersonalData(page, '何青')
      await getField(page, '联系方式').fill(NEW_PHONE) // No consultee in the seed data has this number.
      await answerQuestions(page)
    },
    submit: (page) => tap(page, '提交'),
    endpoint: 'archivesAddOrUpdate',
    countSubmissions: countArchiveEntries,
  },
  {
    title: 'an archive entry with a picture about a known consultee',
    path: `/pages/profile/addFile/AddFile?userId=${CONSULTEE_ID}`,
    async fillForm(page) {
      await answerQuestions(page)
      await addPhotos(page, 1)
    },
    submit: (page) => tap(page, '提交'),
    endpoint: 'archivesAddOrUpdate',
    countSubmissions: countArchiveEntries,
  },
  {
    title: 'the personal data of a consultee',
    // In the app's routes, consultees are called consultants.
    path: `/pages/profile/consultantInfo/ConsultantInfo?userId=${CONSULTEE_ID}`,
    async fillForm(page) {
      await tap(page, '编辑信息')
      await getField(page, '姓名').fill(CHANGED_NAME)
    },
    submit: (page) => tap(page, '保存'),
    endpoint: 'addOrUpdateAddOrUpdateConsult', // The server's name really repeats "addOrUpdate".
    countSubmissions: (db) => getArchives(db).consultees.filter(({ name }) => name === CHANGED_NAME).length,
  },
  {
    title: 'an application to become a volunteer',
    // `promoteId` is the id of the user who has sent the invitation.
    path: (db) => `/pages/profile/volunteerInvite/VolunteerInvite?promoteId=${getSeedUser(db, 'main').userId}`,
    user: 'customer',
    fillForm: (page) => fillPersonalData(page, APPLICANT_NAME),
    submit: (page) => tap(page, '申请成为志愿者'),
    endpoint: 'addOrUpdateVlVolunteerInfo',
    // The server accepts the application immediately, and gives the user this role.
    countSubmissions: (db) => (hasRole(db, getSeedUser(db, 'customer').userId, 'volunteer') ? 1 : 0),
    draftText: APPLICANT_NAME,
  },
])
