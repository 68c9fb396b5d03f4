/** The pages about team columns. `tests/everyPage` opens each of them. */

import { definePages } from '../support/definePages.ts'

export default definePages([
  { path: '/pages/team/teamService/TeamService', expectedText: /150天后过期.*即将过期.*没有更多课程了~/s },
  { path: '/pages/team/teamNoPay/TeamNoPay', expectedText: /亲子运动队.*查看课程/s },
  // Users pay in yuan on Android, and in coins on iOS.
  { path: '/pages/team/teamPurchase/TeamPurchase?columnId=32', expectedText: /(¥129|129 Lumiq币)\s立即购买/ },
  { path: '/pages/team/callResult/CallResult?state=true&columnId=31', expectedText: /支付成功.*去学习/s },
  { path: '/pages/team/plateIntroduce/PlateIntroduce', expectedText: '每天一分钟', redirects: true },
  { path: '/pages/team/teamServiceDetails/TeamServiceDetails?columnId=31', expectedText: /共3课.*一把青菜/s },
  { path: '/pages/team/teamDetail/TeamDetail?courseId=7102', expectedText: /备好五天的早餐.*热门评论/s },
  { path: '/pages/team/teamVideoDetail/TeamVideoDetail?videoId=7151', expectedText: /彩虹晚餐.*内容简介.*用户留言/s },
])
