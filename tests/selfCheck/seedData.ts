/** Forms, items and checks of the seed data that several tests use. */

export const FORM_ID = {
  /** 健康自检表 */
  MAIN: 1,
  /** 儿童用眼习惯自测, which has two steps. */
  EYES: 2,
  /** 妈妈身心状态自测, which is for women only. */
  MOTHERS: 3,
}

/** Items that users can select in the main form. */
export const ITEM = {
  INSOMNIA: 101,
  WAKING_UP: 102,
  IRRITABILITY: 104,
  CONSTIPATION: 302,
  STIFF_NECK: 401,
  BREAKFAST: 1101,
  WALK_AFTER_MEALS: 1203,
  NAP: 1302,
  STAYING_UP_LATE: 2201,
  SITTING_TOO_LONG: 2202,
  SMOKING: 2204,
  ANEMIA: 3104,
}
/** A symptom in the form about eyes. */
export const SQUINTING = 501

/** The checks of the user `main` with the main form, from the latest to the earliest. */
export const CHECK_IDS = [5004, 5003, 5002, 5001]
export const LATEST_CHECK_ID = CHECK_IDS[0]
/** A check of a friend of `main`. */
export const FRIENDS_CHECK_ID = 5008
