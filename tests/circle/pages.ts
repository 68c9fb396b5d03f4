import { circle } from '../../server/database/circle/posts.ts'
import { pageList } from '../support/pageList.ts'

const cycle = (page: string) => `/pages/cycle/${page}`

export default pageList([
  { path: '/pages/circle/Circle', expectedText: /睡眠小屋.*欢迎来到学习圈/s },
  { path: cycle('sectionDetail/SectionDetail?id=5'), expectedText: /你的难题.*求助/s },
  { path: cycle('plateList/PlateList'), expectedText: '情绪树洞' },
  { path: cycle('issueTrends/IssueTrends'), expectedText: '选择要发布的版块' },
  { path: cycle('trendDetail/TrendDetail?postId=80002'), expectedText: /3人感恩.*全部评论.*恭喜妈妈/s },
  {
    path: (db) => {
      const [{ postId, forumId, comments }] = circle(db).posts
      return cycle(`commentDetail/CommentDetail?commentId=${comments[0].commentId}&forumId=${forumId}&postId=${postId}`)
    },
    expectedText: /潜水半年.*全部回复.*常来坐坐/s,
  },
  { path: cycle('cycleThankfulNotice/CycleThankfulNotice?resourceId=80002&resourceType=1'), expectedText: '自愿赠与' },
  { path: cycle('messageCenter/MessageCenter'), expectedText: '评论了你的帖子' },
  { path: cycle('personalInfo/PersonalInfo?id=1001'), expectedText: /获得勋章.*点头像/s },
  { path: cycle('interestList/InterestList?navigationText=我关注的&searchUserId=1001'), expectedText: '互相关注' },
  { path: cycle('fansList/FansList?navigationText=关注我的&searchUserId=1001'), expectedText: '橙子妈妈' },
  {
    path: cycle('rankingList/RankingList'),
    expectedText: '历史搜索',
    localStorage: { 'ranking-history': ['林老师', '妈妈'] },
  },
  { path: cycle('listFocus/ListFocus'), expectedText: '林老师' },
  { path: cycle('medal/Medal'), expectedText: /满级.*未获得.*春日共读/s },
  { path: cycle('certificate/Certificate'), expectedText: /点击领取.*查看详情/s },
  {
    path: cycle('gratitudeList/GratitudeList?navigationText=收到感恩&rewardNum=4&searchUserId=1001'),
    expectedText: '睡眠小屋｜帖子·3人感恩',
  },
  { path: '/pages/profile/taskManager/TaskManager', expectedText: '学习人数' },
])
