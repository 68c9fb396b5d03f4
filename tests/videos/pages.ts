/** The pages with short videos, and the page that scans codes. `tests/everyPage` opens each of them. */

import { definePages } from '../support/definePages.ts'

export default definePages([
  { path: '/pages/home/swiperVideoList/SwiperVideoList', expectedText: /每晚同样的三件事.*1\.9万/s },
  { path: '/pages/home/collectDetail/CollectDetail?collectId=7006', expectedText: '给他找一个陪睡的小伙伴' },
  { path: '/pages/home/videoListSeach/VideoListSeach', expectedText: /热门搜索.*三步睡个好觉/s },
  { path: '/pages/home/scanQRcode/ScanQRcode', expectedText: /将二维码放入框中|识别图片中的二维码/ },
  { path: '/pages/practicalUser/previousReview/index?activityId=403', expectedText: /精彩分享.*10\.0万.*精彩瞬间/s },
  {
    path: '/pages/practicalUser/previousReview/swiperVideoList/SwiperVideoList?activityId=403&title=精彩视频',
    expectedText: '二班的早餐打卡合集',
    localStorage: { skip_videoList_videoId: 7502 },
  },
])
