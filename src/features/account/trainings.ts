/** The server's codes for the kinds of trainings. `ALL` stands for both. */
export const TRAIN_TYPE = { ALL: 0, MINUTE: 1, STORY: 2 } as const

export const TRAINING_PAGE_SIZE = 30
