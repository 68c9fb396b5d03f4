/** The pages of the diet diary. `tests/everyPage` opens each of them. */

import { definePages } from '../support/definePages.ts'

/**
 * Puts a page under the folder that the diet pages share. The argument may carry a query too, as
 * `dietDetail/DietDetail?id=501` does.
 */
const dietPage = (page: string) => `/pages/dietPlan/${page}`
const APPLE_ID = 501

/**
 * The `s` flag lets `.*` run across line breaks between the expected words.
 */
export default definePages([
  { path: dietPage('dietHome/DietHome'), expectedText: /膳食纤维.*推荐学习.*选择的食物/s },
  { path: dietPage('selectFood/SelectFood'), expectedText: '热量 116.0千卡' },
  { path: dietPage(`dietDetail/DietDetail?id=${APPLE_ID}`), expectedText: /苹果.*推荐食用/s },
  { path: dietPage('foodEstimation/FoodEstimation'), expectedText: '食物重量估算贴士' },
  { path: dietPage('releaseFood/ReleaseFood'), expectedText: '分享到“学习圈”' },
])
