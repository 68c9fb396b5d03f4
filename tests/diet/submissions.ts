import { circle } from '../../server/database/circle/posts.ts'
import { diary } from '../../server/diet/diary.ts'
import { addPhotos } from '../support/album.ts'
import { submissionList } from '../support/submissionList.ts'
import { tap, tapContaining } from '../support/pageActions.ts'

const midnight = new Date().setHours(0, 0, 0, 0)

export default submissionList([
  {
    title: 'the foods of a day',
    path: `/pages/dietPlan/selectFood/SelectFood?time=${midnight}`,
    async fillForm(on) {
      await tapContaining(on, /^煮面条/)
      await tap(on, '确定')
    },
    submit: (on) => tap(on, '完成'),
    endpoint: 'selectFood',
    countReceived: (db) => diary(db).eaten.length,
    draftText: '1种食物',
  },
  {
    title: 'a diet work',
    path: `/pages/dietPlan/releaseFood/ReleaseFood?time=${midnight}`,
    async fillForm(on) {
      await on.getByLabel('正文').fill('番茄鸡蛋面')
      await addPhotos(on, 1)
    },
    submit: (on) => tap(on, '发布'),
    endpoint: 'publishWorks',
    countReceived: (db) => circle(db).posts.filter(({ content }) => content === '番茄鸡蛋面').length,
    draftText: '番茄鸡蛋面',
  },
])
