/**
 * The endpoints for the old form for health self-checks. It has a single page, which asks for the symptoms of the main
 * form and for measurements such as the blood pressure. Its results are stored together with those of the other forms.
 *
 * Anyone who knows the id of a check can load its result, as with the other forms.
 */

import { defineEndpoints } from '../core/endpoints'
import { sendAsMilliseconds } from '../core/time'
import { addCheck, getCheck, getCheckPair, getPreviousCheck, type Check } from '../database/selfCheck/checks'
import { getForm, MAIN_FORM_ID } from '../database/selfCheck/forms'
import type { Symptom } from '../database/selfCheck/items'
import { compareItems, countSymptomChanges, getAnswers, getOfferedSymptoms } from './answers'
import { calculateBmi } from './bmi'
import { getDirectionScores } from './directions'
import { getRequestedFriend, parseCheck, parseNumber, requireUserWithPhone } from './fields'
import { isStudent } from './students'

/** The value of `askedCategories` for a form that asks for neither habits nor diseases. */
const ONLY_SYMPTOMS = '0,0,0'

export default defineEndpoints({
  /** The symptoms from which the user selects. */
  startCheckSelf: (call) => {
    requireUserWithPhone(call)
    return {
      itemResultPojoList: getForm(MAIN_FORM_ID).symptoms.map((group) => ({
        key: group.name,
        // Leaves out symptoms of only one sex, because the page doesn't know the person's sex yet.
        selfcheckItemPojoList: group.items
          .filter(({ sex }) => sex === undefined)
          .map(({ id, name }) => ({ id, itemName: name })),
      })),
    }
  },

  /** Stores a new check. */
  submitCheckResult: (call) => {
    const { age, circumference, bloodpressure, bloodsugar } = call.fields
    const { id } = addCheck(call.db, {
      ...parseCheck(call, getForm(MAIN_FORM_ID)),
      name: getRequestedFriend(call)?.friendName ?? call.requireUser().nickName,
      age: parseNumber(age, { min: 15, max: 110, label: '年龄' }), // The range of the app's picker.
      askedCategories: ONLY_SYMPTOMS,
      // The app sends 0 for measurements that the user has left out.
      circumference: Number(circumference),
      bloodpressure,
      bloodsugar: Number(bloodsugar),
    })
    return { healthData: { id } }
  },

  /** The result of a check, compared with the person's previous one. */
  checkSelf: ({ db, fields, user }) => {
    const check = getCheck(db, fields.id)
    const previousCheck = getPreviousCheck(db, check)
    const { added, remaining, gone } = compareSymptoms(check, previousCheck)
    return {
      nickname: check.name,
      auth: isStudent(db, user?.userId),
      bmi: calculateBmi(check),
      healthData: getMeasurements(check),
      count: countSymptomChanges(check, previousCheck),
      allListCount: getOfferedSymptoms(check).length,
      // Symptoms of only "this" check, those in "common", and those of only the check "before".
      health: { th: added, comm: remaining, bf: gone },
      reason: getSortedDirections(check).filter(({ value }) => value > 0),
    }
  },

  /** The comparison of two checks that the user has selected. */
  checkSelfInfoContrast: ({ db, fields }) => {
    const [later, earlier] = getCheckPair(db, fields.ids)
    const { added, remaining, gone } = compareSymptoms(later, earlier)
    return {
      ...countSymptomChanges(later, earlier),
      name: later.name,
      sex: later.sex,
      // The app expects the later check first.
      firstCheckInfoContrastPojo: summarizeCheck(later),
      secondCheckInfoContrastPojo: summarizeCheck(earlier),
      addCheck: added,
      stillCheck: remaining,
      delCheck: gone,
    }
  },
})

/** Returns which symptoms are new, remain or are gone since the earlier check, with the app's field names. */
function compareSymptoms(check: Check, earlierCheck: Check | undefined) {
  const { added, remaining, gone } = compareItems(getAnswers(check).symptoms, getAnswers(earlierCheck).symptoms)
  const toRow = ({ id, name, explanations }: Symptom) => ({ id, itemName: name, reasonName: explanations })
  return { added: added.map(toRow), remaining: remaining.map(toRow), gone: gone.map(toRow) }
}

function getMeasurements(check: Check) {
  const { sex, age, height, weight, circumference, bloodpressure, bloodsugar } = check
  return { sex, age, height, weight, circumference, bloodpressure, bloodsugar, bmi: calculateBmi(check) }
}

const summarizeCheck = (check: Check) => ({
  ...getMeasurements(check),
  checkDate: sendAsMilliseconds(check.submittedAt),
  // Includes directions without symptoms, because the other check may have some.
  reason: getSortedDirections(check),
})

/**
 * Returns the directions (areas of health, in responses called `reason`). The direction in which the person should
 * improve most comes first.
 */
const getSortedDirections = (check: Check) =>
  getDirectionScores(check)
    .map(({ name, percentage, position }) => ({
      name,
      value: percentage,
      parentId: position,
      courseList: undefined, // The type requires this field, but the pages of the old form show no lessons.
    }))
    .sort((a, b) => b.value - a.value)
