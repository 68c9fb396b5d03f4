import type { Page } from '@playwright/test'
import { archives } from '../../server/archives/archives.ts'
import { getSeedUser } from '../../server/core/users.ts'
import type { Database } from '../../server/core/database.ts'
import { holds } from '../../server/database/account/standing.ts'
import { submissionList } from '../support/submissionList.ts'
import { addPhotos } from '../support/album.ts'
import { onTop, tap, tapWith } from '../support/onScreen.ts'
import { fillPerson } from './fillPerson.ts'

const page = (name: string) => `/pages/profile/${name}`

async function answerQuestions(on: Page) {
  await onTop(on).getByRole('radio', { name: '小学' }).check()
  await onTop(on).getByRole('checkbox', { name: '饮食营养' }).click()
  await onTop(on).getByPlaceholder('点此输入').fill('不爱吃青菜')
}
const entries = (db: Database) => archives(db).entries.length

export default submissionList([
  {
    what: 'a new archive',
    address: page('addFile/AddFile'),
    async fill(on) {
      await fillPerson(on, '何青')
      await onTop(on).getByLabel('联系方式').fill('13611112222')
      await answerQuestions(on)
    },
    send: (on) => tap(on, '提交'),
    call: 'archivesAddOrUpdate',
    count: entries,
  },
  {
    what: 'an entry with a picture for a known consultee',
    address: page('addFile/AddFile?userId=601'),
    async fill(on) {
      await answerQuestions(on)
      await addPhotos(on, 1)
    },
    send: (on) => tap(on, '提交'),
    call: 'archivesAddOrUpdate',
    count: entries,
  },
  {
    what: 'a consultee’s record',
    address: page('consultantInfo/ConsultantInfo?userId=601'),
    async fill(on) {
      await tapWith(on, '编辑信息')
      await onTop(on).getByLabel('姓名').fill('王小梅')
    },
    send: (on) => tap(on, '保存'),
    call: 'addOrUpdateAddOrUpdateConsult',
    count: (db) => archives(db).consultees.filter(({ name }) => name === '王小梅').length,
  },
  {
    what: 'an application as a volunteer',
    address: page('volunteerInvite/VolunteerInvite?promoteId=1001'),
    user: 2,
    fill: (on) => fillPerson(on, '许暖'),
    send: (on) => tap(on, '申请成为志愿者'),
    call: 'addOrUpdateVlVolunteerInfo',
    count: (db) => Number(holds(db, getSeedUser(db, 2).userId, 'volunteer')),
    typed: '许暖',
  },
])
