import { definePages } from '../support/definePages.ts'

const SHOP_HAND_OFF = '/pages/live/trade/TradeBridge'
const BROADCAST = '/pages/home/wxLive/WxLive'
// `server/live/broadcasts.ts` and `server/live/replays.ts` list what the ids below belong to.

export default definePages([
  { path: '/pages/live/entry?liveId=9', expectedText: '直播间', redirects: true },
  { path: '/pages/live/webview/LiveWebview?url=https%3A%2F%2Fstranger.example%2F', expectedText: '无法进入直播间' },
  { path: `${SHOP_HAND_OFF}?goodsId=102`, expectedText: '直播商品参数缺失' },
  { path: '/pages/live/replay?recordFileId=801', expectedText: '大家晚上好' },
  // 326 users are watching according to the seed data, and this one is added.
  { path: `${BROADCAST}?id=1`, expectedText: '327人观看' },
  { path: `${BROADCAST}?id=2`, expectedText: '秒后开始直播' },
  { path: '/pages/home/preLive/PreLive?id=4', expectedText: '彩排' },
  { path: '/pages/home/preWxLive/PreWxLive?id=3', expectedText: '直播时长：1小时25分25秒' },
])
