import type { Page } from '@playwright/test'
import { confirmations } from '../../server/database/referral/periods.ts'
import { submissionList } from '../support/submissionList.ts'
import { tapAnywhere, tapContaining } from '../support/pageActions.ts'

const REMARK = '少算了一位学员'

async function openRemark(on: Page) {
  await tapContaining(on, /^确认（\d\d天/)
  await on.getByRole('radio', { name: '有问题' }).check()
}

export default submissionList([
  {
    title: 'a company’s remark on its figures',
    path: '/pages/profile/achievementSheet/AchievementSheet?type=company',
    async fillForm(on) {
      await openRemark(on)
      await on.getByLabel('备注').fill(REMARK)
    },
    submit: (on) => tapAnywhere(on, '确定'),
    endpoint: 'practice/distribution/confirm',
    countReceived: (db) => Number(confirmations(db).get('class 301')?.remark === REMARK),
    draftText: REMARK,
    reopenForm: openRemark,
  },
])
