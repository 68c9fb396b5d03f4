/** The pages about self-checks. `tests/everyPage` opens each of them, and expects its text. */

import { CHECK_CATEGORY, CHECK_SOURCE, SELF_CHECK_SEX } from '../../src/apis/records/selfCheck.ts'
import { getSeedUser } from '../../server/core/users.ts'
import { definePages } from '../support/definePages.ts'
import {
  EARLIEST_CHECK_ID,
  FORM_ID,
  ITEM,
  LATEST_CHECK_ID,
  SECOND_LATEST_CHECK_ID,
  THIRD_LATEST_CHECK_ID,
  USER_WITHOUT_CHECKS,
} from './seedData.ts'

/** A fan of the user `main`, who can see this fan's checks. */
const FAN_ID = 1005

/** An empty `nextPageObj` means that the check is about the user, and that nobody has invited them. */
const STEP_QUERY = `sex=${SELF_CHECK_SEX.FEMALE}&id=${FORM_ID.MAIN}&nextPageObj={}`
const CATEGORY_QUERY = `checkId=${LATEST_CHECK_ID}&isSelf=1`

/**
 * Returns the local storage that the page of a category needs: one group with one item. The result page stores it before
 * it opens the category.
 */
function createStoredCategory(categoryId: number, title: string, { id, itemName }: { id: number; itemName: string }) {
  const item = { id, itemName, describes: [['少看屏幕', '早点睡']] }
  const group = { title, subTitle: '最近两次自检表对比后的变化', count: 1, list: [item] }
  return { localNewList: [{ mainId: categoryId, allArrayList: [group] }] }
}

export default definePages([
  // The dashboard. On Android, it shows the ideal weight. On iOS, it shows credits, because Apple is reviewing this
  // version of the app.
  { path: '/pages/growth/Growth', expectedText: /62kg 理想体重|已获得学分/ },

  // The pages on which the user fills in a form
  { path: '/pages/grow/checkList/CheckList', expectedText: '儿童用眼习惯自测' },
  {
    path: `/pages/grow/checkIntro/CheckIntro?id=${FORM_ID.MAIN}&source=${CHECK_SOURCE.FORM_LIST}`,
    expectedText: '你会得到什么',
  },
  {
    path: `/pages/grow/checkSex/CheckSex?sex=${SELF_CHECK_SEX.UNKNOWN}&id=${FORM_ID.MAIN}`,
    expectedText: '请选择性别',
  },
  { path: `/pages/grow/goodHabit/GoodHabit?${STEP_QUERY}`, expectedText: '每天吃早餐' },
  { path: `/pages/grow/badHabit/BadHabit?${STEP_QUERY}`, expectedText: '经常熬夜' },
  { path: `/pages/grow/healthCheck/NewHealthCheck?${STEP_QUERY}`, expectedText: '经期不规律' },
  { path: `/pages/grow/medicalList/MedicalList?${STEP_QUERY}`, expectedText: '高血压' },
  // No page links to this list of diseases, but it can be opened by its path.
  { path: `/pages/grow/medicalHistory/MedicalHistory?${STEP_QUERY}`, expectedText: '过敏性鼻炎' },
  { path: `/pages/grow/improveData/ImproveData?${STEP_QUERY}`, expectedText: '1990-05-12' },

  // Results
  {
    path: `/pages/grow/newSelfCheckDetail/NewSelfCheckDetail?ID=${LATEST_CHECK_ID}`,
    expectedText: '陆晓雯/女',
  },
  {
    path: `/pages/grow/newContrastDetail/NewContrastDetail?id=${LATEST_CHECK_ID},${EARLIEST_CHECK_ID}`,
    expectedText: '上次：',
  },
  {
    path: `/pages/grow/symptomList/SymptomList?title=已改善&auth=true&${CATEGORY_QUERY}`,
    localStorage: createStoredCategory(CHECK_CATEGORY.SYMPTOMS, '已改善', { id: ITEM.INSOMNIA, itemName: '入睡困难' }),
    expectedText: '1.少看屏幕，早点睡；',
  },
  {
    path: `/pages/grow/habitList/HabitList?id=${CHECK_CATEGORY.GOOD_HABITS}&${CATEGORY_QUERY}`,
    localStorage: createStoredCategory(CHECK_CATEGORY.GOOD_HABITS, '保持', {
      id: ITEM.WALK_AFTER_MEALS,
      itemName: '饭后散步',
    }),
    expectedText: '保持（1项）',
  },
  {
    path: `/pages/grow/releaseCheck/ReleaseCheck?id=${LATEST_CHECK_ID}&mainId=${CHECK_CATEGORY.SYMPTOMS}`,
    expectedText: '分享到“学习圈”',
  },
  { path: `/pages/grow/perfect/perfect?id=${ITEM.INSOMNIA}`, expectedText: '提交' },
  { path: `/pages/grow/checkPicturePage/CheckPicturePage?id=${LATEST_CHECK_ID}`, expectedText: '症状（7）' },

  // The old one-page form and its results, which also contain the blood pressure
  { path: '/pages/grow/healthCheck/HealthCheck', expectedText: '入睡困难' },
  {
    path: `/pages/grow/selfCheckDetail/SelfCheckDetail?ID=${SECOND_LATEST_CHECK_ID}`,
    expectedText: '120/78mmHg',
  },
  {
    path: `/pages/grow/contrastDetail/ContrastDetail?id=${SECOND_LATEST_CHECK_ID},${THIRD_LATEST_CHECK_ID}`,
    expectedText: '血压：126/82mmHg',
  },

  // Past checks, friends and fans
  { path: '/pages/profile/vlCheck/VlCheck?auth=true&share=true', expectedText: '邀请自检表' },
  { path: '/pages/grow/selfCheck/SelfCheck', expectedText: '症状7项' },
  { path: `/pages/profile/physicalCheck/PhysicalCheck?id=${FORM_ID.EYES}`, expectedText: '症状3项' },
  { path: `/pages/grow/fansCheckTable/FansCheckTable?id=${FAN_ID}`, expectedText: '症状4项' },
  { path: '/pages/grow/helpFriendCheck/HelpFriendCheck', expectedText: '王秀兰/女' },
  { path: '/pages/grow/addFriend/AddFriend?type=add', expectedText: '请选择检测人性别' },
  { path: '/pages/grow/fansCheck/FansCheck', expectedText: '电话:138****1004' },
  { path: '/pages/grow/inviteSelfChecklist/InviteSelfChecklist', expectedText: '向日葵' },
  { path: '/pages/grow/inviteFriend/InviteFriend', expectedText: '邀请好友检测' },
  {
    path: (db) => `/pages/grow/friendBack/friendBack?promoteId=${getSeedUser(db, 'main').userId}`,
    expectedText: '好友检测',
    user: USER_WITHOUT_CHECKS,
  },
])
