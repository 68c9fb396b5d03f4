import { expect } from '@playwright/test'
import { contestants } from '../../server/campaigns/contest.endpoints.ts'
import { entries } from '../../server/campaigns/releaseEvent.endpoints.ts'
import type { Database } from '../../server/core/database.ts'
import { createPhoto, pickFromAlbum } from '../support/album.ts'
import { submissionList } from '../support/submissionList.ts'
import { getTopPage, tap } from '../support/pageActions.ts'

const EVENT = '/pages/home/releaseEvent/ReleaseEvent?activityId=41&shareCode=spring'
const getFirstEntry = (db: Database) => [...entries(db).values()].at(0)
type On = Parameters<typeof getTopPage>[0]

async function answer(on: On) {
  await getTopPage(on).getByLabel('4到6岁').click()
  await getTopPage(on).getByLabel('饮食与营养').click()
}
const toProfile = (on: On) => tap(on, '提交问卷领入场券')

export default submissionList([
  {
    title: 'a comment on a story',
    path: '/pages/home/lectureTrain/LectureTrain?activityId=31',
    async fillForm(on) {
      await tap(on, '评论(4)')
      await getTopPage(on).getByLabel('评论内容').fill('很受启发')
    },
    submit: (on) => tap(on, '发送'),
    endpoint: 'submitActivityComment',
    countReceived: (db) => contestants(db)[1].comments.length,
    draftText: '很受启发',
    reopenForm: (on) => tap(on, /^评论\([45]\)$/),
  },
  {
    title: 'the answers before an entry ticket',
    path: EVENT,
    fillForm: answer,
    submit: toProfile,
    endpoint: 'releaseEvent/questionnaire',
    countReceived: (db) => Number(Boolean(getFirstEntry(db)?.answers)),
    hasNoInput: true,
  },
  {
    title: 'an entry ticket',
    path: EVENT,
    async fillForm(on) {
      await answer(on)
      await toProfile(on)
      await tap(on, /上传本人正面照片/)
      await pickFromAlbum(on, createPhoto('me'))
      await expect(getTopPage(on)).toContainText('更换照片')
      await getTopPage(on).getByLabel('入场券姓名').fill('林小鹿')
    },
    submit: (on) => tap(on, '制作入场券'),
    endpoint: 'releaseEvent/issue',
    countReceived: (db) => Number(Boolean(getFirstEntry(db)?.ticketNo)),
    draftText: '林小鹿',
    reopenForm: toProfile,
  },
])
