import { ITEM_TYPE } from '../../src/apis/records/player.ts'
import type { Database } from '../../server/core/database.ts'
import { getSeedUser } from '../../server/core/users.ts'
import { getHonors } from '../../server/database/circle/honors.ts'
import { PROGRAMME_STRATEGY_ID, SLEEP_STRATEGY_ID } from '../../server/database/practice/strategies.ts'
import { pageList } from '../support/pageList.ts'
import {
  ACTIVITIES_PAGE,
  COACH_USER_ID,
  HOME_PAGE,
  MAIN_STUDENT_ID,
  SLEEP_ACTIVITY_ID,
  SLEEP_CLASS_ID,
} from './seedData.ts'

const COURSE_ID = 2001
const activityId = SLEEP_ACTIVITY_ID
const classId = SLEEP_CLASS_ID

function findUnclaimedCertificateId(db: Database) {
  const { certificates } = getHonors(db, getSeedUser(db, 'main').userId)
  return certificates.find(({ claimedAt }) => !claimedAt)?.id
}

export default pageList([
  { path: `${ACTIVITIES_PAGE}?strategyId=${PROGRAMME_STRATEGY_ID}`, expectedText: '往期回顾' },
  {
    path: `${HOME_PAGE}?activityId=${activityId}&strategyId=${SLEEP_STRATEGY_ID}`,
    expectedText: '点击查看直播回放',
  },
  {
    path: `/pages/practicalUser/learnCouseDetail/LearnCouseDetail?courseId=${COURSE_ID}&audioType=${ITEM_TYPE.SCHEDULED_COURSE}&activityId=${activityId}&studentId=${MAIN_STUDENT_ID}`,
    expectedText: /00:00\/\d/,
  },
  {
    path: `/pages/practicalTeacher/myShare/MyShare?shareId=${MAIN_STUDENT_ID}&activityId=${activityId}`,
    expectedText: '查看选题单',
  },

  // Honors
  { path: '/pages/practicalUser/wallOfFame/WallOfFame', expectedText: '点击领取' },
  {
    path: (db) =>
      `/pages/practicalUser/wallOfFameDetail/WallOfFameDetail?isReceive=false&diplomaId=${findUnclaimedCertificateId(db)}`,
    expectedText: '优秀学员',
  },
  { path: '/pages/practicalUser/prizeDetail/PrizeDetail?index=0&medalLevel=2&type=1', expectedText: '好学之星 Lv.2' },

  // Cadres
  {
    path: `/pages/practicalUser/setClassCadres/SetClassCadres?activityId=${activityId}&classId=${classId}&managementUserId=${COACH_USER_ID}`,
    expectedText: '学习委员',
  },
  {
    path: `/pages/practicalUser/addMember/AddMember?addStudent=true&classId=${classId}&activityId=${activityId}`,
    expectedText: '请点击选择',
  },
  { path: `/pages/practicalUser/memberList/MemberList?classId=${classId}`, expectedText: '果果妈妈' },
])
