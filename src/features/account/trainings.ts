export const TRAIN_TYPE = { ALL: 0, MINUTE: 1, STORY: 2 } as const

/** What the two lists of trainings share. */
export const TRAINING_PAGE_SIZE = 30
export const NO_TRAININGS = { empty: '暂无数据哦~', picture: '/static/shop/order-empty.png' }
