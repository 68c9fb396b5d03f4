import { circle } from '../../server/database/circle/posts.ts'
import { diary } from '../../server/diet/diary.ts'
import { addPhotos } from '../support/album.ts'
import { submissionList } from '../support/submissionList.ts'
import { tap, tapWith } from '../support/onScreen.ts'

const midnight = new Date().setHours(0, 0, 0, 0)

export default submissionList([
  {
    what: 'the foods of a day',
    address: `/pages/dietPlan/selectFood/SelectFood?time=${midnight}`,
    async fill(on) {
      await tapWith(on, /^煮面条/)
      await tap(on, '确定')
    },
    send: (on) => tap(on, '完成'),
    call: 'selectFood',
    count: (db) => diary(db).eaten.length,
    typed: '1种食物',
  },
  {
    what: 'a diet work',
    address: `/pages/dietPlan/releaseFood/ReleaseFood?time=${midnight}`,
    async fill(on) {
      await on.getByLabel('正文').fill('番茄鸡蛋面')
      await addPhotos(on, 1)
    },
    send: (on) => tap(on, '发布'),
    call: 'publishWorks',
    count: (db) => circle(db).posts.filter(({ content }) => content === '番茄鸡蛋面').length,
    typed: '番茄鸡蛋面',
  },
])
