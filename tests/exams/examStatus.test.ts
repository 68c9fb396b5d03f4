/*
 * Checks the main button for combinations of exam kind and exam state, with one table row per
 * case. The first column only fills the `%s` of the test's title, which is why the callback
 * ignores it.
 */
import { expect, test } from 'vitest'
import { EXAM_KIND, EXAM_STATE } from '@/apis/records/exams'
import { getMainButton } from '@/features/exams/registration/examStatus'

const { ON_SITE, ONLINE } = EXAM_KIND
const { OPEN_WITHOUT_VOUCHER, REGISTERED, PASSED, CERTIFIED } = EXAM_STATE

// Passed and certified online exams share a text but differ in their action, so comparing texts
// alone would miss a mix-up. The last two rows expect a button without an action.
test.each([
  ['online exam, not registered', ONLINE, OPEN_WITHOUT_VOUCHER, { text: '立即报名', action: 'register' }],
  ['online exam, registered', ONLINE, REGISTERED, { text: '去考试', action: 'openGuide' }],
  ['online exam, passed', ONLINE, PASSED, { text: '查看证书', action: 'openResult' }],
  ['online exam, certified', ONLINE, CERTIFIED, { text: '查看证书', action: 'openCertificate' }],
  ['on-site exam, not registered', ON_SITE, OPEN_WITHOUT_VOUCHER, { text: '立即报名', action: 'register' }],
  ['on-site exam, registered', ON_SITE, REGISTERED, { text: '已报名' }],
  ['on-site exam, passed', ON_SITE, PASSED, { text: '' }],
])('the page of an exam has the right main button: %s', (_, activityType, examState, button) => {
  expect(getMainButton({ activityType, examState })).toEqual(button)
})
