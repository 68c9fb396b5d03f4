import type { Page } from '@playwright/test'
import { getConfirmations, getActivityPeriodKey } from '../../server/database/referral/periods.ts'
import { tapAnywhere, tapContaining } from '../support/pageActions.ts'
import { submissionList } from '../support/submissionList.ts'

/** The period that the performance sheet shows first. */
const FIRST_ACTIVITY_ID = 301
const REMARK = '少算了一位学员'

async function openRemark(page: Page) {
  await tapContaining(page, /^确认（\d\d天/)
  await page.getByRole('radio', { name: '有问题' }).check()
}

export default submissionList([
  {
    title: "a company's remark about the figures of a period",
    path: '/pages/profile/achievementSheet/AchievementSheet?type=company',
    async fillForm(page) {
      await openRemark(page)
      await page.getByLabel('备注').fill(REMARK)
    },
    submit: (page) => tapAnywhere(page, '确定'),
    endpoint: 'practice/distribution/confirm',
    countReceived(db) {
      const confirmation = getConfirmations(db).get(getActivityPeriodKey(FIRST_ACTIVITY_ID))
      return confirmation?.remark === REMARK ? 1 : 0
    },
    draftText: REMARK,
    reopenForm: openRemark,
  },
])
