import { pageList } from '../support/pageList.ts'

const home = (page: string) => `/pages/home/${page}`

export default pageList([
  { path: home('smallTarget/SmallTarget'), expectedText: /早睡早起.*再次打卡.*已打卡/s },
  { path: home('createPlanList/CreatePlanList'), expectedText: /推荐计划.*全部计划/s },
  { path: home('createPlan/CreatePlan?id=6'), expectedText: '餐餐有蔬菜' },
  { path: home('planDetail/PlanDetail?planId=3'), expectedText: /创建人：小鹿妈妈.*今日打卡记录/s },
  { path: home('personalPlanDetail/PersonalPlanDetail?planId=4'), expectedText: /00:00-24:00.*完成打卡/s },
  { path: home('targetListExplain/TargetListExplain'), expectedText: '水滴怎么算' },
  { path: home('targetClick/TargetClick?planId=2'), expectedText: '分享到“学习圈”' },
  { path: home('clockRecord/ClockRecord?planId=3'), expectedText: /评论|点赞/ },
  { path: home('myClick/MyClick?planId=3&type=2'), expectedText: /(小时|分钟)前|刚刚/ },
  { path: home('participant/Participant?planId=3'), expectedText: /已打卡人数.*大海爸爸/s },
  { path: home('targetRecord/TargetRecord'), expectedText: '大海爸爸' },
  { path: home('addTarget/AddTarget'), expectedText: '亲子共读' },
  { path: home('editTarget/EditTarget?id=5'), expectedText: /亲子共读.*添加目标/s },
  { path: home('targetRankeDetail/TargetRankeDetail?id=2&title=早起'), expectedText: '第500+名' },
])
