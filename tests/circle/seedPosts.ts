/** Posts of the seed data that several tests use. */

/** 欢迎来到学习圈: by `teacher`, and pinned in the whole circle. It has reached the maximum number of tips. */
export const WELCOME_POST_ID = 80_001
/** 坚持第21天: by `main`, in the forum 睡眠小屋, with two comments and three tips. */
export const SLEEP_POST_ID = 80_002
export const SLEEP_POST_PATH = `/pages/cycle/trendDetail/TrendDetail?postId=${SLEEP_POST_ID}`
