import { getHonors } from '../../server/database/circle/honors.ts'
import { getSeedUser } from '../../server/core/users.ts'
import { pageList } from '../support/pageList.ts'

const USER = '/pages/practicalUser'

export default pageList([
  { address: `${USER}/activityList/ActivityList?strategyId=4`, shows: '往期回顾' },
  { address: `${USER}/registeredHome/RegisteredHome?activityId=301&strategyId=3`, shows: '点击查看直播回放' },
  {
    address: `${USER}/learnCouseDetail/LearnCouseDetail?courseId=2001&audioType=12&activityId=301&studentId=301001`,
    shows: /00:00\/\d/,
  },
  { address: `${USER}/wallOfFame/WallOfFame`, shows: '点击领取' },
  {
    address: (db) => {
      const unclaimed = getHonors(db, getSeedUser(db, 0).userId).certificates.find(({ claimedAt: claimed }) => !claimed)
      return `${USER}/wallOfFameDetail/WallOfFameDetail?isReceive=false&diplomaId=${unclaimed?.id}`
    },
    shows: '优秀学员',
  },
  { address: `${USER}/prizeDetail/PrizeDetail?index=0&medalLevel=2&type=1`, shows: '好学之星 Lv.2' },
  { address: '/pages/practicalTeacher/myShare/MyShare?shareId=301001&activityId=301', shows: '查看选题单' },
  {
    address: '/pages/practicalUser/setClassCadres/SetClassCadres?activityId=301&classId=3011&managementUserId=1008',
    shows: '学习委员',
  },
  {
    address: '/pages/practicalUser/addMember/AddMember?addStudent=true&classId=3011&activityId=301',
    shows: '请点击选择',
  },
  { address: '/pages/practicalUser/memberList/MemberList?classId=3011', shows: '果果妈妈' },
])
