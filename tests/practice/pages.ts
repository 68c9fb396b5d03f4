/** The pages of practical classes. */

import { ITEM_TYPE } from '../../src/apis/records/player.ts'
import { MEDAL_TYPE } from '../../src/features/circle/honors/medals.ts'
import { buildLink } from '../../src/navigation/route.ts'
import type { Database } from '../../server/core/database.ts'
import { getSeedUser } from '../../server/core/users.ts'
import { getAwardedCertificates } from '../../server/database/circle/certificates.ts'
import { PROGRAMME_STRATEGY_ID, SLEEP_STRATEGY_ID } from '../../server/database/practice/strategies.ts'
import { definePages } from '../support/definePages.ts'
import {
  ACTIVITIES_PAGE,
  COACH_USER_ID,
  HOME_PAGE,
  MAIN_STUDENT_ID,
  SLEEP_ACTIVITY_ID,
  SLEEP_CLASS_ID,
  SLEEP_COURSE_ID,
} from './seedData.ts'

/** Returns the id of a certificate that the user `main` hasn't claimed yet. The page claims it when it opens. */
function getNewCertificateId(db: Database) {
  const certificates = getAwardedCertificates(db, getSeedUser(db, 'main').userId)
  return certificates.find(({ title }) => title === '优秀学员')!.id
}

export default definePages([
  // Activities and their courses
  { path: `${ACTIVITIES_PAGE}?strategyId=${PROGRAMME_STRATEGY_ID}`, expectedText: '往期回顾' },
  {
    path: `${HOME_PAGE}?activityId=${SLEEP_ACTIVITY_ID}&strategyId=${SLEEP_STRATEGY_ID}`,
    expectedText: '点击查看直播回放',
  },
  {
    path: buildLink('pages/practicalUser/learnCouseDetail/LearnCouseDetail', {
      courseId: SLEEP_COURSE_ID,
      audioType: ITEM_TYPE.SCHEDULED_COURSE,
      activityId: SLEEP_ACTIVITY_ID,
      studentId: MAIN_STUDENT_ID,
    }),
    expectedText: /00:00\/\d/, // The position and the length of the recording.
  },
  // A student writes one text for each activity, so `shareId` is the id of the student.
  {
    path: buildLink('pages/practicalTeacher/myShare/MyShare', {
      shareId: MAIN_STUDENT_ID,
      activityId: SLEEP_ACTIVITY_ID,
    }),
    expectedText: '查看选题单',
  },

  // Honors
  { path: '/pages/practicalUser/wallOfFame/WallOfFame', expectedText: '点击领取' },
  {
    path: (db) =>
      buildLink('pages/practicalUser/wallOfFameDetail/WallOfFameDetail', {
        isReceive: false,
        diplomaId: getNewCertificateId(db),
      }),
    expectedText: '优秀学员',
  },
  {
    // The first study medal on the wall of fame.
    path: buildLink('pages/practicalUser/prizeDetail/PrizeDetail', { type: MEDAL_TYPE.STUDY, index: 0, medalLevel: 2 }),
    expectedText: '好学之星 Lv.2',
  },

  // Class officers, who are students that help to manage their class
  {
    path: buildLink('pages/practicalUser/setClassCadres/SetClassCadres', {
      activityId: SLEEP_ACTIVITY_ID,
      classId: SLEEP_CLASS_ID,
      managementUserId: COACH_USER_ID,
    }),
    expectedText: '学习委员',
  },
  {
    path: buildLink('pages/practicalUser/addMember/AddMember', {
      addStudent: true,
      classId: SLEEP_CLASS_ID,
      activityId: SLEEP_ACTIVITY_ID,
    }),
    expectedText: '请点击选择',
  },
  { path: `/pages/practicalUser/memberList/MemberList?classId=${SLEEP_CLASS_ID}`, expectedText: '果果妈妈' },
])
