import { getSeedUser } from '../../server/core/users.ts'
import { FORUM } from '../../server/database/circle/forums.ts'
import { getPost } from '../../server/database/circle/posts.ts'
import { pageList } from '../support/pageList.ts'
import { SLEEP_POST_ID, SLEEP_POST_PATH, WELCOME_POST_ID } from './seedPosts.ts'

const cyclePage = (page: string) => `/pages/cycle/${page}`

export default pageList([
  { path: '/pages/circle/Circle', expectedText: /睡眠小屋.*欢迎来到学习圈/s },
  { path: cyclePage(`sectionDetail/SectionDetail?id=${FORUM.HELP}`), expectedText: /你的难题.*求助/s },
  { path: cyclePage('plateList/PlateList'), expectedText: '情绪树洞' },
  { path: cyclePage('issueTrends/IssueTrends'), expectedText: '选择要发布的版块' },
  { path: SLEEP_POST_PATH, expectedText: /3人感恩.*全部评论.*恭喜妈妈/s },
  {
    path(db) {
      const { postId, forumId, comments } = getPost(db, WELCOME_POST_ID)
      const query = `commentId=${comments[0].commentId}&forumId=${forumId}&postId=${postId}`
      return cyclePage(`commentDetail/CommentDetail?${query}`)
    },
    expectedText: /潜水半年.*全部回复.*常来坐坐/s,
  },
  {
    path: cyclePage(`cycleThankfulNotice/CycleThankfulNotice?resourceId=${SLEEP_POST_ID}&resourceType=1`),
    expectedText: '自愿赠与',
  },
  { path: cyclePage('messageCenter/MessageCenter'), expectedText: '评论了你的帖子' },
  {
    path: (db) => cyclePage(`personalInfo/PersonalInfo?id=${getSeedUser(db, 'main').userId}`),
    expectedText: /获得勋章.*点头像/s,
  },
  {
    path: (db) =>
      cyclePage(`interestList/InterestList?navigationText=我关注的&searchUserId=${getSeedUser(db, 'main').userId}`),
    expectedText: '互相关注',
  },
  {
    path: (db) => cyclePage(`fansList/FansList?navigationText=关注我的&searchUserId=${getSeedUser(db, 'main').userId}`),
    expectedText: '橙子妈妈',
  },
  {
    path: cyclePage('rankingList/RankingList'),
    expectedText: '历史搜索',
    localStorage: { 'ranking-history': ['林老师', '妈妈'] },
  },
  { path: cyclePage('listFocus/ListFocus'), expectedText: '林老师' },
  { path: cyclePage('medal/Medal'), expectedText: /满级.*未获得.*春日共读/s },
  { path: cyclePage('certificate/Certificate'), expectedText: /点击领取.*查看详情/s },
  {
    path(db) {
      const { userId } = getSeedUser(db, 'main')
      return cyclePage(`gratitudeList/GratitudeList?navigationText=收到感恩&rewardNum=4&searchUserId=${userId}`)
    },
    expectedText: '睡眠小屋｜帖子·3人感恩',
  },
  { path: '/pages/profile/taskManager/TaskManager', expectedText: '学习人数' },
])
