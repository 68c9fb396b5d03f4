import { pageList } from '../support/pageList.ts'

export default pageList([
  { address: '/pages/team/teamService/TeamService', shows: /150天后过期.*即将过期.*没有更多课程了~/s },
  { address: '/pages/team/teamNoPay/TeamNoPay', shows: /亲子运动队.*查看课程/s },
  { address: '/pages/team/teamPurchase/TeamPurchase?columnId=32', shows: /(¥129|129 Lumiq币)\s立即购买/ },
  { address: '/pages/team/callResult/CallResult?state=true&columnId=31', shows: /支付成功.*去学习/s },
  { address: '/pages/team/plateIntroduce/PlateIntroduce', shows: '每天一分钟', leadsOn: true },
  { address: '/pages/team/teamServiceDetails/TeamServiceDetails?columnId=31', shows: /共3课.*一把青菜/s },
  { address: '/pages/team/teamDetail/TeamDetail?courseId=7102', shows: /备好五天的早餐.*热门评论/s },
  { address: '/pages/team/teamVideoDetail/TeamVideoDetail?videoId=7151', shows: /彩虹晚餐.*内容简介.*用户留言/s },
])
