import { pageList } from '../support/pageList.ts'
import {
  BIG_PLAN_ID,
  DONE_PLAN_ID,
  MORNING_GOAL_ID,
  OTHER_GOAL_ID,
  PHOTO_PLAN_ID,
  UNUSED_TEMPLATE_ID,
} from './seedPlans.ts'

const homePage = (page: string) => `/pages/home/${page}`

export default pageList([
  { path: homePage('smallTarget/SmallTarget'), expectedText: /早睡早起.*再次打卡.*已打卡/s },
  { path: homePage('createPlanList/CreatePlanList'), expectedText: /推荐计划.*全部计划/s },
  { path: homePage(`createPlan/CreatePlan?id=${UNUSED_TEMPLATE_ID}`), expectedText: '餐餐有蔬菜' },
  {
    path: homePage(`planDetail/PlanDetail?planId=${BIG_PLAN_ID}`),
    expectedText: /创建人：小鹿妈妈.*今日打卡记录/s,
  },
  {
    path: homePage(`personalPlanDetail/PersonalPlanDetail?planId=${DONE_PLAN_ID}`),
    expectedText: /00:00-24:00.*完成打卡/s,
  },
  { path: homePage('targetListExplain/TargetListExplain'), expectedText: '水滴怎么算' },
  { path: homePage(`targetClick/TargetClick?planId=${PHOTO_PLAN_ID}`), expectedText: '分享到“学习圈”' },
  { path: homePage(`clockRecord/ClockRecord?planId=${BIG_PLAN_ID}`), expectedText: /评论|点赞/ },
  { path: homePage(`myClick/MyClick?planId=${BIG_PLAN_ID}&type=2`), expectedText: /(小时|分钟)前|刚刚/ },
  { path: homePage(`participant/Participant?planId=${BIG_PLAN_ID}`), expectedText: /已打卡人数.*大海爸爸/s },
  { path: homePage('targetRecord/TargetRecord'), expectedText: '大海爸爸' },
  { path: homePage('addTarget/AddTarget'), expectedText: '亲子共读' },
  { path: homePage(`editTarget/EditTarget?id=${OTHER_GOAL_ID}`), expectedText: /亲子共读.*添加目标/s },
  {
    path: homePage(`targetRankeDetail/TargetRankeDetail?id=${MORNING_GOAL_ID}&title=早起`),
    expectedText: '第500+名',
  },
])
