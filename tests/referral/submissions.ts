import type { Page } from '@playwright/test'
import { confirmations } from '../../server/database/referral/periods.ts'
import { submissionList } from '../support/submissionList.ts'
import { press, tapWith } from '../support/onScreen.ts'

const REMARK = '少算了一位学员'

async function openRemark(on: Page) {
  await tapWith(on, /^确认（\d\d天/)
  await on.getByRole('radio', { name: '有问题' }).check()
}

export default submissionList([
  {
    what: 'a company’s remark on its figures',
    address: '/pages/profile/achievementSheet/AchievementSheet?type=company',
    async fill(on) {
      await openRemark(on)
      await on.getByLabel('备注').fill(REMARK)
    },
    send: (on) => press(on, '确定'),
    call: 'practice/distribution/confirm',
    count: (db) => Number(confirmations(db).get('class 301')?.remark === REMARK),
    typed: REMARK,
    open: openRemark,
  },
])
