import { pageList } from '../support/pageList.ts'

const diet = (page: string) => `/pages/dietPlan/${page}`

export default pageList([
  { address: diet('dietHome/DietHome'), shows: /膳食纤维.*推荐学习.*选择的食物/s },
  { address: diet('selectFood/SelectFood'), shows: '热量 116.0千卡' },
  { address: diet('dietDetail/DietDetail?id=501'), shows: /苹果.*推荐食用/s },
  { address: diet('foodEstimation/FoodEstimation'), shows: '食物重量估算贴士' },
  { address: diet('releaseFood/ReleaseFood'), shows: '分享到“学习圈”' },
])
