import { pageList } from '../support/pageList.ts'

const diet = (page: string) => `/pages/dietPlan/${page}`

export default pageList([
  { path: diet('dietHome/DietHome'), expectedText: /膳食纤维.*推荐学习.*选择的食物/s },
  { path: diet('selectFood/SelectFood'), expectedText: '热量 116.0千卡' },
  { path: diet('dietDetail/DietDetail?id=501'), expectedText: /苹果.*推荐食用/s },
  { path: diet('foodEstimation/FoodEstimation'), expectedText: '食物重量估算贴士' },
  { path: diet('releaseFood/ReleaseFood'), expectedText: '分享到“学习圈”' },
])
