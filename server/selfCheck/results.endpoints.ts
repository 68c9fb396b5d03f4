/**
 * The endpoints for the results of health self-checks, and for comparisons of two checks. Users share results as links,
 * so anyone who knows the id of a check can load its result.
 */

import type { CheckOverview } from '../../src/apis/records/selfCheckResults'
import type { Database } from '../core/database'
import { defineEndpoints, type Call, type Complete } from '../core/endpoints'
import { sendAsMilliseconds } from '../core/time'
import { getPerson } from '../database/circle/people'
import { getCheck, getCheckPair, getPreviousCheck, isCheckAboutUser, type Check } from '../database/selfCheck/checks'
import { MAIN_FORM_ID } from '../database/selfCheck/forms'
import { compareCategory, getAnswers, getNames } from './answers'
import { calculateBmi } from './bmi'
import { getDirectionsWithLessons } from './directions'
import { getExamPlan } from './examPlan'
import { isStudent } from './students'

export default defineEndpoints({
  /** The result of a check, compared with the person's previous one. */
  getSelfCheckInfo: (call) => {
    const check = getCheck(call.db, call.fields.id)
    return {
      ...getOverview(call, check, getPreviousCheck(call.db, check)),
      ...getMeasurements(check),
      ...getExamPlan(check),
      reason: getDirectionsWithLessons(call.db, check), // The API calls the areas for improvement this.
    }
  },

  /** The comparison of two checks that the user has selected. */
  getSelfCheckInfoContrast: (call) => {
    const [later, earlier] = getCheckPair(call.db, call.fields.ids)
    return {
      ...getOverview(call, later, earlier),
      // The app expects the later check first.
      firstCheckInfoContrastPojo: summarizeCheck(call.db, later),
      secondCheckInfoContrastPojo: summarizeCheck(call.db, earlier),
    }
  },

  /** What the picture of a result shows. Users can save this picture on their phone. */
  getSelfCheckInfoImg: ({ db, fields }) => {
    const check = getCheck(db, fields.id)
    const { symptoms, goodHabits, badHabits, diseases } = getAnswers(check)
    return {
      ...getMeasurements(check),
      ...getExamPlan(check),
      name: check.name,
      sex: check.sex,
      remark: check.askedCategories,
      itemList: getNames(symptoms),
      goodHabitList: getNames(goodHabits),
      badHabitList: getNames(badHabits),
      diseaseList: getNames(diseases),
    }
  },
})

const getMeasurements = (check: Check) => ({
  age: check.age,
  height: check.height,
  weight: check.weight,
  bmi: calculateBmi(check),
})

const summarizeCheck = (db: Database, check: Check) => ({
  ...getMeasurements(check),
  checkDate: sendAsMilliseconds(check.submittedAt),
  reason: getDirectionsWithLessons(db, check),
})

/** Returns what a result and a comparison have in common. */
function getOverview({ db, user }: Call, check: Check, earlierCheck: Check | undefined): Complete<CheckOverview> {
  const answers = getAnswers(check)
  const earlierAnswers = getAnswers(earlierCheck)
  return {
    name: check.name,
    // Friends have no account, and so no avatar.
    image: check.friendId ? undefined : getPerson(db, check.userId).headImgUrl,
    sex: check.sex,
    isSelf: isCheckAboutUser(check, user?.userId),
    auth: isStudent(db, user?.userId),
    remark: check.askedCategories,
    // 1 shows a section of the page, and 0 hides it.
    conditioningState: 1, // The section with the directions in which the person should improve.
    recommendedToolsState: check.formId === MAIN_FORM_ID ? 1 : 0, // The section with the recommended tools.
    itemCount: compareCategory(answers.symptoms, earlierAnswers.symptoms),
    badHabitCount: compareCategory(answers.badHabits, earlierAnswers.badHabits),
    goodHabitCount: compareCategory(answers.goodHabits, earlierAnswers.goodHabits),
    diseaseCount: compareCategory(answers.diseases, earlierAnswers.diseases),
  }
}
