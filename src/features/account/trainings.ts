export const TRAIN_TYPE = { ALL: 0, MINUTE: 1, STORY: 2 } as const

/** What the two lists of trainings share. */
export const TRAINING_PAGE_SIZE = 30
