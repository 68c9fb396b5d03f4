/** The forms about performance sheets. `tests/submissions` fills in and submits each of them. */

import type { Page } from '@playwright/test'
import { getConfirmations, getActivityPeriodKey } from '../../server/database/referral/periods.ts'
import { tapOnScreen, tapContaining } from '../support/pageActions.ts'
import { defineSubmissions } from '../support/defineSubmissions.ts'
import { CONFIRM_BUTTON, INITIAL_ACTIVITY_ID } from './formActions.ts'

const REMARK = '少算了一位学员'

/** Opens the form with the text box for the remark, which only appears for wrong figures. */
async function openRemarkForm(page: Page) {
  await tapContaining(page, CONFIRM_BUTTON)
  await page.getByRole('radio', { name: '有问题' }).check()
}

export default defineSubmissions([
  {
    title: "a company's remark about the figures of a period",
    path: '/pages/profile/achievementSheet/AchievementSheet?type=company',
    async fillForm(page) {
      await openRemarkForm(page)
      await page.getByLabel('备注').fill(REMARK)
    },
    submit: (page) => tapOnScreen(page, '确定'),
    endpoint: 'practice/distribution/confirm',
    countSubmissions(db) {
      const confirmation = getConfirmations(db).get(getActivityPeriodKey(INITIAL_ACTIVITY_ID))
      return confirmation?.remark === REMARK ? 1 : 0
    },
    draftText: REMARK,
    reopenForm: openRemarkForm,
  },
])
