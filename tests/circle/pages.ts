import { circle } from '../../server/database/circle/posts.ts'
import { pageList } from '../support/pageList.ts'

const cycle = (page: string) => `/pages/cycle/${page}`

export default pageList([
  { address: '/pages/circle/Circle', shows: /睡眠小屋.*欢迎来到学习圈/s },
  { address: cycle('sectionDetail/SectionDetail?id=5'), shows: /你的难题.*求助/s },
  { address: cycle('plateList/PlateList'), shows: '情绪树洞' },
  { address: cycle('issueTrends/IssueTrends'), shows: '选择要发布的版块' },
  { address: cycle('trendDetail/TrendDetail?postId=80002'), shows: /3人感恩.*全部评论.*恭喜妈妈/s },
  {
    address: (db) => {
      const [{ postId, forumId, comments }] = circle(db).posts
      return cycle(`commentDetail/CommentDetail?commentId=${comments[0].commentId}&forumId=${forumId}&postId=${postId}`)
    },
    shows: /潜水半年.*全部回复.*常来坐坐/s,
  },
  { address: cycle('cycleThankfulNotice/CycleThankfulNotice?resourceId=80002&resourceType=1'), shows: '自愿赠与' },
  { address: cycle('messageCenter/MessageCenter'), shows: '评论了你的帖子' },
  { address: cycle('personalInfo/PersonalInfo?id=1001'), shows: /获得勋章.*点头像/s },
  { address: cycle('interestList/InterestList?navigationText=我关注的&searchUserId=1001'), shows: '互相关注' },
  { address: cycle('fansList/FansList?navigationText=关注我的&searchUserId=1001'), shows: '橙子妈妈' },
  { address: cycle('rankingList/RankingList'), shows: '历史搜索', records: { 'ranking-history': ['林老师', '妈妈'] } },
  { address: cycle('listFocus/ListFocus'), shows: '林老师' },
  { address: cycle('medal/Medal'), shows: /满级.*未获得.*春日共读/s },
  { address: cycle('certificate/Certificate'), shows: /点击领取.*查看详情/s },
  {
    address: cycle('gratitudeList/GratitudeList?navigationText=收到感恩&rewardNum=4&searchUserId=1001'),
    shows: '睡眠小屋｜帖子·3人感恩',
  },
  { address: '/pages/profile/taskManager/TaskManager', shows: '学习人数' },
])
