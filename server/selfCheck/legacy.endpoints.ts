import { defineEndpoints } from '../core/endpoints'
import { inMilliseconds } from '../core/time'
import { hasRole } from '../database/account/roles'
import { addCheck, getCheck, getCheckPair, getPreviousCheck, type Check } from '../database/selfCheck/checks'
import { getForm, MAIN_FORM_ID } from '../database/selfCheck/forms'
import { getItems, type Symptom } from '../database/selfCheck/items'
import { calculateBmi, compareItems, countSymptomChanges, getAnswers } from './answers'
import { getDirections } from './directions'
import { parseCheck, parseNumber, requireUserWithPhone } from './fields'
import { getFriend } from './friends'

/**
 * The older version of the health self-check, which has a single page. It asks for the symptoms of the main form and
 * for health data. Its results are stored together with those of the newer checks.
 */

/** The `remark` of a check that asked for neither habits nor diseases. */
const SYMPTOMS_ONLY = '0,0,0'

export default defineEndpoints({
  startCheckSelf: (call) => {
    requireUserWithPhone(call)
    return {
      itemResultPojoList: getForm(MAIN_FORM_ID).symptoms.map((group) => ({
        key: group.name,
        // The page asks for the sex only afterwards. So it can't show symptoms that depend on the sex.
        selfcheckItemPojoList: group.items
          .filter(({ sex }) => sex === undefined)
          .map(({ id, name }) => ({ id, itemName: name })),
      })),
    }
  },

  submitCheckResult: (call) => {
    const { age, circumference, bloodpressure, bloodsugar } = call.fields
    const { id } = addCheck(call.db, {
      ...parseCheck(call, getForm(MAIN_FORM_ID)),
      name: getFriend(call)?.friendName ?? call.requireUser().nickName,
      age: parseNumber(age, 15, 110, '年龄'),
      remark: SYMPTOMS_ONLY,
      circumference: Number(circumference),
      bloodpressure,
      bloodsugar: Number(bloodsugar),
    })
    return { healthData: { id } }
  },

  checkSelf: ({ db, fields, user }) => {
    const check = getCheck(db, fields.id)
    const previousCheck = getPreviousCheck(db, check)
    const { added, remaining, gone } = getSymptomChanges(check, previousCheck)
    return {
      nickname: check.name,
      auth: hasRole(db, user?.userId, 'checkResults'),
      bmi: calculateBmi(check),
      healthData: toHealthData(check),
      count: countSymptomChanges(check, previousCheck),
      allListCount: getItems(getForm(check.formId).symptoms).length,
      health: { th: added, comm: remaining, bf: gone },
      reason: getSortedDirections(check).filter(({ value }) => value > 0),
    }
  },

  checkSelfInfoContrast: ({ db, fields }) => {
    const [later, earlier] = getCheckPair(db, fields.ids)
    const { added, remaining, gone } = getSymptomChanges(later, earlier)
    return {
      ...countSymptomChanges(later, earlier),
      name: later.name,
      sex: later.sex,
      firstCheckInfoContrastPojo: summarizeCheck(later),
      secondCheckInfoContrastPojo: summarizeCheck(earlier),
      addCheck: added,
      stillCheck: remaining,
      delCheck: gone,
    }
  },
})

function getSymptomChanges(check: Check, earlierCheck: Check | undefined) {
  const { added, remaining, gone } = compareItems(getAnswers(check).symptoms, getAnswers(earlierCheck).symptoms)
  const toRow = ({ id, name, explanations }: Symptom) => ({ id, itemName: name, reasonName: explanations })
  return { added: added.map(toRow), remaining: remaining.map(toRow), gone: gone.map(toRow) }
}

function toHealthData(check: Check) {
  const { sex, age, height, weight, circumference, bloodpressure, bloodsugar } = check
  return { sex, age, height, weight, circumference, bloodpressure, bloodsugar, bmi: calculateBmi(check) }
}

const summarizeCheck = (check: Check) => ({
  ...toHealthData(check),
  checkDate: inMilliseconds(check.submittedAt),
  reason: getSortedDirections(check),
})

/** The directions with the most symptoms come first. */
const getSortedDirections = (check: Check) =>
  getDirections(check)
    .map(({ name, value, parentId }) => ({ name, value, parentId, courseList: undefined }))
    .sort((a, b) => b.value - a.value)
