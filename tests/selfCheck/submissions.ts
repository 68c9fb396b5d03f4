import type { Page } from '@playwright/test'
import { circle } from '../../server/database/circle/posts.ts'
import { checks } from '../../server/database/selfCheck/checks.ts'
import { friends } from '../../server/selfCheck/friends.ts'
import { suggestions } from '../../server/selfCheck/results.endpoints.ts'
import { submissionList } from '../support/submissionList.ts'
import { getTopPage, tap, tapContaining } from '../support/pageActions.ts'

const grow = (page: string) => `/pages/grow/${page}`

/** Takes what the wheels open on. */
async function pick(page: Page, ...labels: RegExp[]) {
  for (const label of labels) {
    await tapContaining(page, label)
    await tap(page, '确定')
    await getTopPage(page).getByRole('button', { name: '确定', exact: true }).waitFor({ state: 'hidden' })
  }
}

export default submissionList([
  {
    title: 'a friend for checks',
    path: grow('addFriend/AddFriend?type=add'),
    async fillForm(on) {
      await on.getByLabel('姓名', { exact: true }).fill('大伟')
      await on.getByLabel('电话', { exact: true }).fill('13900002009')
      await pick(on, /^性别/, /^出生日期/)
    },
    submit: (on) => tap(on, '保存'),
    endpoint: 'addOrUpdateMemberFriend',
    countReceived: (db) => friends(db).length,
  },
  {
    title: 'a self-check',
    path: grow('improveData/ImproveData?sex=1&id=1&nextPageObj={}'),
    localStorage: { symptom: [101] },
    fillForm: (on) => on.getByLabel('姓名').fill('晓晓'),
    submit: (on) => tap(on, '确认无误提交'),
    endpoint: 'submitSelfCheck',
    countReceived: (db) => checks(db).length,
    draftText: '晓晓',
  },
  {
    title: 'an older self-check',
    path: grow('healthCheck/HealthCheck'),
    async fillForm(on) {
      await getTopPage(on).getByRole('checkbox', { name: '便秘' }).check()
      await tap(on, '提交选项')
      await pick(on, /^性别/, /^年龄/, /^身高/, /^体重/)
      await on.getByLabel('血压').fill('118/76')
    },
    submit: (on) => tap(on, '提交'),
    endpoint: 'submitCheckResult',
    countReceived: (db) => checks(db).length,
    draftText: '118/76',
    reopenForm: (on) => tap(on, '提交选项'),
  },
  {
    title: 'a post about a self-check',
    path: grow('releaseCheck/ReleaseCheck?id=5004&mainId=1'),
    fillForm: (on) => on.getByLabel('正文').fill('早睡真的有用'),
    submit: (on) => tap(on, '发布'),
    endpoint: 'selfCheckLearningCircle',
    countReceived: (db) => circle(db).posts.filter(({ content }) => content === '早睡真的有用').length,
    draftText: '早睡真的有用',
  },
  {
    title: 'a better description of a symptom',
    path: grow('perfect/perfect?id=101'),
    fillForm: (on) => on.getByLabel('我来完善').fill('午后更明显'),
    submit: (on) => tap(on, '提交'),
    endpoint: 'submitPerfect',
    countReceived: (db) => suggestions(db).length,
    draftText: '午后更明显',
  },
])
