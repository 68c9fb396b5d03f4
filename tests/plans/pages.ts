import { pageList } from '../support/pageList.ts'

const home = (page: string) => `/pages/home/${page}`

export default pageList([
  { address: home('smallTarget/SmallTarget'), shows: /早睡早起.*再次打卡.*已打卡/s },
  { address: home('createPlanList/CreatePlanList'), shows: /推荐计划.*全部计划/s },
  { address: home('createPlan/CreatePlan?id=6'), shows: '餐餐有蔬菜' },
  { address: home('planDetail/PlanDetail?planId=3'), shows: /创建人：小鹿妈妈.*今日打卡记录/s },
  { address: home('personalPlanDetail/PersonalPlanDetail?planId=4'), shows: /00:00-24:00.*完成打卡/s },
  { address: home('targetListExplain/TargetListExplain'), shows: '水滴怎么算' },
  { address: home('targetClick/TargetClick?planId=2'), shows: '分享到“学习圈”' },
  { address: home('clockRecord/ClockRecord?planId=3'), shows: /评论|点赞/ },
  { address: home('myClick/MyClick?planId=3&type=2'), shows: /(小时|分钟)前|刚刚/ },
  { address: home('participant/Participant?planId=3'), shows: /已打卡人数.*大海爸爸/s },
  { address: home('targetRecord/TargetRecord'), shows: '大海爸爸' },
  { address: home('addTarget/AddTarget'), shows: '亲子共读' },
  { address: home('editTarget/EditTarget?id=5'), shows: /亲子共读.*添加目标/s },
  { address: home('targetRankeDetail/TargetRankeDetail?id=2&title=早起'), shows: '第500+名' },
])
