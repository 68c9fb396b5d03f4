/*
 * Builds self-check forum posts from a small table of texts, each pairing the same check id with
 * its own category.
 */
import { FORUM } from './forums'
import type { Post } from './post'
import type { PostText } from './postTexts'

const HOUR_IN_MINUTES = 60
const LATEST_CHECK_ID = 5004

/**
 * Order sets age: the first entry is 50 hours old and each later one 14 more, so the fourth gets
 * 92 × 60 = 5520 minutes.
 */
const TEXTS: Array<[category: number, text: string]> = [
  [1, '睡前把手机留在客厅，坚持了一个月，现在躺下十几分钟就能睡着。'],
  [2, '下午的奶茶换成了淡茶，头一周有点馋，后来就不惦记了。'],
  [3, '晚饭后全家一起散步，孩子现在到点就去拿鞋。'],
  [4, '三餐按时吃，细嚼慢咽，复查时医生说胃好多了。'],
]

/** The first user's posts about her latest self-check. */
export const checkPosts = TEXTS.map(([category, text], index): PostText & Pick<Post, 'check'> => ({
  by: 0,
  forum: FORUM.SELF_CHECK,
  ago: (50 + index * 14) * HOUR_IN_MINUTES,
  likes: 0,
  about: [0, 1, '健康自检表'],
  text,
  check: { id: LATEST_CHECK_ID, category },
}))
