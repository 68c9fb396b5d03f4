import type { Page } from '@playwright/test'
import { circle } from '../../server/database/circle/posts.ts'
import { checks } from '../../server/database/selfCheck/checks.ts'
import { friends } from '../../server/selfCheck/friends.ts'
import { suggestions } from '../../server/selfCheck/results.endpoints.ts'
import { submissionList } from '../support/submissionList.ts'
import { onTop, tap, tapWith } from '../support/onScreen.ts'

const grow = (page: string) => `/pages/grow/${page}`

/** Takes what the wheels open on. */
async function pick(page: Page, ...labels: RegExp[]) {
  for (const label of labels) {
    await tapWith(page, label)
    await tap(page, '确定')
    await onTop(page).getByRole('button', { name: '确定', exact: true }).waitFor({ state: 'hidden' })
  }
}

export default submissionList([
  {
    what: 'a friend for checks',
    address: grow('addFriend/AddFriend?type=add'),
    async fill(on) {
      await on.getByLabel('姓名', { exact: true }).fill('大伟')
      await on.getByLabel('电话', { exact: true }).fill('13900002009')
      await pick(on, /^性别/, /^出生日期/)
    },
    send: (on) => tap(on, '保存'),
    call: 'addOrUpdateMemberFriend',
    count: (db) => friends(db).length,
  },
  {
    what: 'a self-check',
    address: grow('improveData/ImproveData?sex=1&id=1&nextPageObj={}'),
    records: { symptom: [101] },
    fill: (on) => on.getByLabel('姓名').fill('晓晓'),
    send: (on) => tap(on, '确认无误提交'),
    call: 'submitSelfCheck',
    count: (db) => checks(db).length,
    typed: '晓晓',
  },
  {
    what: 'an older self-check',
    address: grow('healthCheck/HealthCheck'),
    async fill(on) {
      await onTop(on).getByRole('checkbox', { name: '便秘' }).check()
      await tap(on, '提交选项')
      await pick(on, /^性别/, /^年龄/, /^身高/, /^体重/)
      await on.getByLabel('血压').fill('118/76')
    },
    send: (on) => tap(on, '提交'),
    call: 'submitCheckResult',
    count: (db) => checks(db).length,
    typed: '118/76',
    open: (on) => tap(on, '提交选项'),
  },
  {
    what: 'a post about a self-check',
    address: grow('releaseCheck/ReleaseCheck?id=5004&mainId=1'),
    fill: (on) => on.getByLabel('正文').fill('早睡真的有用'),
    send: (on) => tap(on, '发布'),
    call: 'selfCheckLearningCircle',
    count: (db) => circle(db).posts.filter(({ content }) => content === '早睡真的有用').length,
    typed: '早睡真的有用',
  },
  {
    what: 'a better description of a symptom',
    address: grow('perfect/perfect?id=101'),
    fill: (on) => on.getByLabel('我来完善').fill('午后更明显'),
    send: (on) => tap(on, '提交'),
    call: 'submitPerfect',
    count: (db) => suggestions(db).length,
    typed: '午后更明显',
  },
])
