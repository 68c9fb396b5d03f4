import { getHonors } from '../../server/database/circle/honors.ts'
import { getSeedUser } from '../../server/core/users.ts'
import { pageList } from '../support/pageList.ts'

const USER = '/pages/practicalUser'

export default pageList([
  { path: `${USER}/activityList/ActivityList?strategyId=4`, expectedText: '往期回顾' },
  { path: `${USER}/registeredHome/RegisteredHome?activityId=301&strategyId=3`, expectedText: '点击查看直播回放' },
  {
    path: `${USER}/learnCouseDetail/LearnCouseDetail?courseId=2001&audioType=12&activityId=301&studentId=301001`,
    expectedText: /00:00\/\d/,
  },
  { path: `${USER}/wallOfFame/WallOfFame`, expectedText: '点击领取' },
  {
    path: (db) => {
      const unclaimed = getHonors(db, getSeedUser(db, 'main').userId).certificates.find(
        ({ claimedAt: claimed }) => !claimed,
      )
      return `${USER}/wallOfFameDetail/WallOfFameDetail?isReceive=false&diplomaId=${unclaimed?.id}`
    },
    expectedText: '优秀学员',
  },
  { path: `${USER}/prizeDetail/PrizeDetail?index=0&medalLevel=2&type=1`, expectedText: '好学之星 Lv.2' },
  { path: '/pages/practicalTeacher/myShare/MyShare?shareId=301001&activityId=301', expectedText: '查看选题单' },
  {
    path: '/pages/practicalUser/setClassCadres/SetClassCadres?activityId=301&classId=3011&managementUserId=1008',
    expectedText: '学习委员',
  },
  {
    path: '/pages/practicalUser/addMember/AddMember?addStudent=true&classId=3011&activityId=301',
    expectedText: '请点击选择',
  },
  { path: '/pages/practicalUser/memberList/MemberList?classId=3011', expectedText: '果果妈妈' },
])
