import type { Page } from '@playwright/test'
import { archives } from '../../server/archives/archives.ts'
import { getSeedUser } from '../../server/core/users.ts'
import type { Database } from '../../server/core/database.ts'
import { hasRole } from '../../server/database/account/roles.ts'
import { submissionList } from '../support/submissionList.ts'
import { addPhotos } from '../support/album.ts'
import { getTopPage, tap, tapContaining } from '../support/pageActions.ts'
import { fillPerson } from './fillPerson.ts'

const page = (name: string) => `/pages/profile/${name}`

async function answerQuestions(on: Page) {
  await getTopPage(on).getByRole('radio', { name: '小学' }).check()
  await getTopPage(on).getByRole('checkbox', { name: '饮食营养' }).click()
  await getTopPage(on).getByPlaceholder('点此输入').fill('不爱吃青菜')
}
const entries = (db: Database) => archives(db).entries.length

export default submissionList([
  {
    title: 'a new archive',
    path: page('addFile/AddFile'),
    async fillForm(on) {
      await fillPerson(on, '何青')
      await getTopPage(on).getByLabel('联系方式').fill('13611112222')
      await answerQuestions(on)
    },
    submit: (on) => tap(on, '提交'),
    endpoint: 'archivesAddOrUpdate',
    countReceived: entries,
  },
  {
    title: 'an entry with a picture for a known consultee',
    path: page('addFile/AddFile?userId=601'),
    async fillForm(on) {
      await answerQuestions(on)
      await addPhotos(on, 1)
    },
    submit: (on) => tap(on, '提交'),
    endpoint: 'archivesAddOrUpdate',
    countReceived: entries,
  },
  {
    title: 'a consultee’s record',
    path: page('consultantInfo/ConsultantInfo?userId=601'),
    async fillForm(on) {
      await tapContaining(on, '编辑信息')
      await getTopPage(on).getByLabel('姓名').fill('王小梅')
    },
    submit: (on) => tap(on, '保存'),
    endpoint: 'addOrUpdateAddOrUpdateConsult',
    countReceived: (db) => archives(db).consultees.filter(({ name }) => name === '王小梅').length,
  },
  {
    title: 'an application as a volunteer',
    path: page('volunteerInvite/VolunteerInvite?promoteId=1001'),
    user: 'customer',
    fillForm: (on) => fillPerson(on, '许暖'),
    submit: (on) => tap(on, '申请成为志愿者'),
    endpoint: 'addOrUpdateVlVolunteerInfo',
    countReceived: (db) => Number(hasRole(db, getSeedUser(db, 'customer').userId, 'volunteer')),
    draftText: '许暖',
  },
])
