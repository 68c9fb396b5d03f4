/**
 * Ids from the mock server's seed data that several tests use. Those of items and checks have to match the files in
 * `server/database/selfCheck`.
 */

import { EYE_FORM_ID, MAIN_FORM_ID, MOTHERS_FORM_ID } from '../../server/database/selfCheck/forms.ts'

/** The position of this user in the list of seed users. */
export const USER_WITHOUT_CHECKS = 6

export const FORM_ID = {
  /** The general form about health (健康自检表). */
  MAIN: MAIN_FORM_ID,
  /** The form about children's eyes (儿童用眼习惯自测), which has two steps. */
  EYES: EYE_FORM_ID,
  /** The form for mothers (妈妈身心状态自测), which is for women only. */
  MOTHERS: MOTHERS_FORM_ID,
}

/** Items that users can select in the main form. */
export const ITEM = {
  // Symptoms
  INSOMNIA: 101,
  WAKING_UP: 102,
  IRRITABILITY: 104,
  CONSTIPATION: 302,
  STIFF_NECK: 401,

  // Good habits
  BREAKFAST: 1101,
  WALK_AFTER_MEALS: 1203,
  NAP: 1302,

  // Bad habits
  STAYING_UP_LATE: 2201,
  SITTING_TOO_LONG: 2202,
  SMOKING: 2204,

  // Diseases
  ANEMIA: 3104,
}
export const EYE_FORM_SYMPTOM_ID = 501

// The checks that the user `main` has made with the main form.
export const LATEST_CHECK_ID = 5004
export const SECOND_LATEST_CHECK_ID = 5003
export const THIRD_LATEST_CHECK_ID = 5002
export const EARLIEST_CHECK_ID = 5001

/** A check of a friend of `main`. */
export const FRIENDS_CHECK_ID = 5008
