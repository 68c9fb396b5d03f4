/** The pages for plans and goals. `tests/everyPage` opens each of them. The texts come from the seed data. */

import { definePages } from '../support/definePages.ts'
import {
  SHARED_PLAN_ID,
  DONE_PLAN_ID,
  MORNING_GOAL_ID,
  UNCHOSEN_GOAL_ID,
  PHOTO_PLAN_ID,
  UNUSED_TEMPLATE_ID,
} from './seedPlans.ts'

/**
 * Pairs the path of each page, including its query, with a text to expect there. The ids in the
 * queries come from the seed plans, so a change to those can break entries here. In a pattern such
 * as `/推荐计划.*全部计划/s`, the texts have to appear in this order, and the `s` flag lets `.*` run
 * across line breaks between them. The pattern `/(小时|分钟)前|刚刚/` accepts an age in hours or minutes
 * as well as "just now", so the exact age of a check-in doesn't matter.
 */
export default definePages([
  { path: '/pages/home/smallTarget/SmallTarget', expectedText: /早睡早起.*再次打卡.*已打卡/s },
  { path: '/pages/home/createPlanList/CreatePlanList', expectedText: /推荐计划.*全部计划/s },
  { path: `/pages/home/createPlan/CreatePlan?id=${UNUSED_TEMPLATE_ID}`, expectedText: '餐餐有蔬菜' },
  {
    path: `/pages/home/planDetail/PlanDetail?planId=${SHARED_PLAN_ID}`,
    expectedText: /创建人：小鹿妈妈.*今日打卡记录/s,
  },
  {
    path: `/pages/home/personalPlanDetail/PersonalPlanDetail?planId=${DONE_PLAN_ID}`,
    expectedText: /00:00-24:00.*完成打卡/s,
  },
  { path: '/pages/home/targetListExplain/TargetListExplain', expectedText: '水滴怎么算' },
  { path: `/pages/home/targetClick/TargetClick?planId=${PHOTO_PLAN_ID}`, expectedText: '分享到“学习圈”' },
  { path: `/pages/home/clockRecord/ClockRecord?planId=${SHARED_PLAN_ID}`, expectedText: /评论|点赞/ },
  { path: `/pages/home/myClick/MyClick?planId=${SHARED_PLAN_ID}&type=2`, expectedText: /(小时|分钟)前|刚刚/ },
  { path: `/pages/home/participant/Participant?planId=${SHARED_PLAN_ID}`, expectedText: /已打卡人数.*大海爸爸/s },
  { path: '/pages/home/targetRecord/TargetRecord', expectedText: '大海爸爸' },
  { path: '/pages/home/addTarget/AddTarget', expectedText: '亲子共读' },
  { path: `/pages/home/editTarget/EditTarget?id=${UNCHOSEN_GOAL_ID}`, expectedText: /亲子共读.*添加目标/s },
  {
    path: `/pages/home/targetRankeDetail/TargetRankeDetail?id=${MORNING_GOAL_ID}&title=早起`,
    expectedText: '第500+名',
  },
])
