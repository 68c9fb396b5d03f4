import { pageList } from '../support/pageList.ts'

const BRIDGE = '/pages/live/trade/TradeBridge'
const BROADCAST = '/pages/home/wxLive/WxLive'

export default pageList([
  { address: '/pages/live/entry?liveId=9', shows: '直播间', leadsOn: true },
  { address: '/pages/live/webview/LiveWebview?url=https%3A%2F%2Fstranger.example%2F', shows: '无法进入直播间' },
  { address: `${BRIDGE}?goodsId=102`, shows: '直播商品参数缺失' },
  { address: '/pages/live/replay?recordFileId=801', shows: '大家晚上好' },
  { address: `${BROADCAST}?id=1`, shows: '327人观看' },
  { address: `${BROADCAST}?id=2`, shows: '秒后开始直播' },
  { address: '/pages/home/preLive/PreLive?id=4', shows: '彩排' },
  { address: '/pages/home/preWxLive/PreWxLive?id=3', shows: '直播时长：1小时25分25秒' },
])
