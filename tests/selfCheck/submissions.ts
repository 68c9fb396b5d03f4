/**
 * What users submit in connection with self-checks. `tests/submissions` submits each of these forms while something
 * goes wrong, such as a lost response.
 */

import { getAllPosts } from '../../server/database/circle/posts.ts'
import { getChecks } from '../../server/database/selfCheck/checks.ts'
import { getFriends } from '../../server/database/selfCheck/friends.ts'
import { getSuggestions } from '../../server/selfCheck/suggestions.endpoints.ts'
import { CHECK_CATEGORY, SELF_CHECK_SEX } from '../../src/apis/records/selfCheck.ts'
import { tap } from '../support/pageActions.ts'
import { defineSubmissions } from '../support/defineSubmissions.ts'
import { confirmPickers, getTag } from './checkActions.ts'
import { FORM_ID, ITEM, LATEST_CHECK_ID } from './seedData.ts'

/**
 * These texts are both typed into the forms and named as `draftText`, so the two uses must stay
 * equal.
 */
const NAME = '晓晓'
const BLOOD_PRESSURE = '118/76'
const POST = '早睡真的有用'
const SUGGESTION = '午后更明显'

/**
 * Each `countSubmissions` returns the length of a whole list, including what the database held
 * before. Only the difference between two counts tells how many submissions have arrived.
 */
export default defineSubmissions([
  {
    title: 'a new friend',
    path: '/pages/grow/addFriend/AddFriend?type=add',
    async fillForm(page) {
      // By default, `getByLabel` also finds labels that merely contain the text. `exact` rules
      // those out.
      await page.getByLabel('姓名', { exact: true }).fill('大伟')
      await page.getByLabel('电话', { exact: true }).fill('13900002009')
      await confirmPickers(page, '性别', '出生日期')
    },
    submit: (page) => tap(page, '保存'),
    endpoint: 'addOrUpdateMemberFriend',
    countSubmissions: (db) => getFriends(db).length,
    // No `draftText`, because this form has no draft. Instead, the app warns users before they leave the page.
  },
  {
    title: 'a self-check',
    path: `/pages/grow/improveData/ImproveData?sex=${SELF_CHECK_SEX.FEMALE}&id=${FORM_ID.MAIN}&nextPageObj={}`,
    localStorage: { symptom: [ITEM.INSOMNIA] }, // The answers of an earlier step.
    // The name is all that is typed here: the sex and the form come from the path, and the symptom
    // from `localStorage`.
    fillForm: (page) => page.getByLabel('姓名').fill(NAME),
    submit: (page) => tap(page, '确认无误提交'),
    endpoint: 'submitSelfCheck',
    // The old one-page form below is counted with the same list, so checks from either form raise
    // this number.
    countSubmissions: (db) => getChecks(db).length,
    draftText: NAME,
  },
  {
    title: 'a self-check with the old one-page form',
    path: '/pages/grow/healthCheck/HealthCheck',
    async fillForm(page) {
      // The order matters: the page opens with the symptoms, and the pickers and the blood
      // pressure are reached after the tap on 提交选项.
      await getTag(page, '便秘').check()
      await tap(page, '提交选项')
      await confirmPickers(page, '性别', '年龄', '身高', '体重')
      // This is the value that `draftText` names, and it is on the second view. That is why this
      // entry needs `reopenForm` to get back to it.
      await page.getByLabel('血压').fill(BLOOD_PRESSURE)
    },
    submit: (page) => tap(page, '提交'),
    endpoint: 'submitCheckResult',
    countSubmissions: (db) => getChecks(db).length,
    draftText: BLOOD_PRESSURE,
    // The page opens with the symptoms. This button shows the measurements.
    reopenForm: (page) => tap(page, '提交选项'),
  },
  {
    title: 'a post about a self-check',
    path: `/pages/grow/releaseCheck/ReleaseCheck?id=${LATEST_CHECK_ID}&mainId=${CHECK_CATEGORY.SYMPTOMS}`,
    fillForm: (page) => page.getByLabel('正文').fill(POST),
    submit: (page) => tap(page, '发布'),
    endpoint: 'selfCheckLearningCircle',
    // This counts posts of every kind, not just those about checks.
    countSubmissions: (db) => getAllPosts(db).length,
    draftText: POST,
  },
  {
    title: 'a suggestion for the explanation of a symptom',
    path: `/pages/grow/perfect/perfect?id=${ITEM.INSOMNIA}`,
    fillForm: (page) => page.getByLabel('我来完善').fill(SUGGESTION),
    submit: (page) => tap(page, '提交'),
    endpoint: 'submitPerfect',
    countSubmissions: (db) => getSuggestions(db).length,
    draftText: SUGGESTION,
  },
])
