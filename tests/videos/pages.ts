import { pageList } from '../support/pageList.ts'

export default pageList([
  { address: '/pages/home/swiperVideoList/SwiperVideoList', shows: /每晚同样的三件事.*1\.9万/s },
  { address: '/pages/home/collectDetail/CollectDetail?collectId=7006', shows: '给他找一个陪睡的小伙伴' },
  { address: '/pages/home/videoListSeach/VideoListSeach', shows: /热门搜索.*三步睡个好觉/s },
  { address: '/pages/home/scanQRcode/ScanQRcode', shows: /将二维码放入框中|识别图片中的二维码/ },
  { address: '/pages/practicalUser/previousReview/index?activityId=403', shows: /精彩分享.*10\.0万.*精彩瞬间/s },
  {
    address: '/pages/practicalUser/previousReview/swiperVideoList/SwiperVideoList?activityId=403&title=精彩视频',
    shows: '二班的早餐打卡合集',
    records: { skip_videoList_videoId: 7502 },
  },
])
