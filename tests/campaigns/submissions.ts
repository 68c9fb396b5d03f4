import { expect } from '@playwright/test'
import { contestants } from '../../server/campaigns/contest.endpoints.ts'
import { entries } from '../../server/campaigns/releaseEvent.endpoints.ts'
import type { Database } from '../../server/core/database.ts'
import { photo, pickFromAlbum } from '../support/album.ts'
import { submissionList } from '../support/submissionList.ts'
import { onTop, tap } from '../support/onScreen.ts'

const EVENT = '/pages/home/releaseEvent/ReleaseEvent?activityId=41&shareCode=spring'
const getFirstEntry = (db: Database) => [...entries(db).values()].at(0)
type On = Parameters<typeof onTop>[0]

async function answer(on: On) {
  await onTop(on).getByLabel('4到6岁').click()
  await onTop(on).getByLabel('饮食与营养').click()
}
const toProfile = (on: On) => tap(on, '提交问卷领入场券')

export default submissionList([
  {
    what: 'a comment on a story',
    address: '/pages/home/lectureTrain/LectureTrain?activityId=31',
    async fill(on) {
      await tap(on, '评论(4)')
      await onTop(on).getByLabel('评论内容').fill('很受启发')
    },
    send: (on) => tap(on, '发送'),
    call: 'submitActivityComment',
    count: (db) => contestants(db)[1].comments.length,
    typed: '很受启发',
    open: (on) => tap(on, /^评论\([45]\)$/),
  },
  {
    what: 'the answers before an entry ticket',
    address: EVENT,
    fill: answer,
    send: toProfile,
    call: 'releaseEvent/questionnaire',
    count: (db) => Number(Boolean(getFirstEntry(db)?.answers)),
    typed: null,
  },
  {
    what: 'an entry ticket',
    address: EVENT,
    async fill(on) {
      await answer(on)
      await toProfile(on)
      await tap(on, /上传本人正面照片/)
      await pickFromAlbum(on, photo('me'))
      await expect(onTop(on)).toContainText('更换照片')
      await onTop(on).getByLabel('入场券姓名').fill('林小鹿')
    },
    send: (on) => tap(on, '制作入场券'),
    call: 'releaseEvent/issue',
    count: (db) => Number(Boolean(getFirstEntry(db)?.ticketNo)),
    typed: '林小鹿',
    open: toProfile,
  },
])
