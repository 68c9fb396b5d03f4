/** Posts about self-checks, which are questionnaires about health. Users post what has improved since the last one. */

import { CHECK_CATEGORY } from '../../../src/apis/records/selfCheck'
import { MAIN_FORM_ID } from '../selfCheck/forms'
import { FORUM } from './forums'
import type { SeedPost } from './seedPosts'

const HOUR_IN_MINUTES = 60

/** The id of the latest self-check of the user `main`: see `selfCheck/checks.ts`. */
const LATEST_CHECK_ID = 5004

/** What has improved since that self-check. */
const IMPROVEMENTS = [
  { category: CHECK_CATEGORY.SYMPTOMS, text: '睡前把手机留在客厅，坚持了一个月，现在躺下十几分钟就能睡着。' },
  { category: CHECK_CATEGORY.BAD_HABITS, text: '下午的奶茶换成了淡茶，头一周有点馋，后来就不惦记了。' },
  { category: CHECK_CATEGORY.GOOD_HABITS, text: '晚饭后全家一起散步，孩子现在到点就去拿鞋。' },
  { category: CHECK_CATEGORY.HISTORY, text: '三餐按时吃，细嚼慢咽，复查时医生说胃好多了。' },
]

/** The posts of the user `main` about her latest self-check. */
export const selfCheckPosts = IMPROVEMENTS.map(({ category, text }, index): SeedPost => ({
  author: '小鹿妈妈',
  forumId: FORUM.SELF_CHECK,
  minutesAgo: (50 + index * 14) * HOUR_IN_MINUTES,
  likeCount: 0,
  topic: { id: MAIN_FORM_ID, name: '健康自检表' },
  text,
  selfCheck: { id: LATEST_CHECK_ID, category },
}))
