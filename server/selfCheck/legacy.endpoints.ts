import { defineEndpoints } from '../core/endpoints'
import { inMilliseconds } from '../core/time'
import { hasRole } from '../database/account/roles'
import { addCheck, getCheck, getCheckPair, getPreviousCheck, type Check } from '../database/selfCheck/checks'
import { getForm, MAIN_FORM_ID } from '../database/selfCheck/forms'
import { getItems, type Symptom } from '../database/selfCheck/items'
import { parseCheck, parseNumber, requireUserWithPhone } from './fields'
import { calculateBmi, compareItems, countSymptomChanges, getAnswers, getDirections } from './findings'
import { getFriend } from './friends'

/**
 * The older check, which has a single page. It asks for the symptoms of the main form, and its results are stored with all
 * others.
 */

const form = getForm(MAIN_FORM_ID)
/** The `remark` of a check that asked for neither habits nor the medical history. */
const SYMPTOMS_ONLY = '0,0,0'

/** The symptoms that are new, still there and gone. */
function getChangedSymptoms(check: Check, earlierCheck?: Check) {
  const { added, remaining, gone } = compareItems(getAnswers(check).symptoms, getAnswers(earlierCheck).symptoms)
  const toRow = ({ id, name, notes }: Symptom) => ({ id, itemName: name, reasonName: notes })
  return { added: added.map(toRow), remaining: remaining.map(toRow), gone: gone.map(toRow) }
}

function getHealthData(check: Check) {
  const { sex, age, height, weight, circumference, bloodpressure, bloodsugar } = check
  return { sex, age, height, weight, circumference, bloodpressure, bloodsugar, bmi: calculateBmi(check) }
}

const getSortedDirections = (check: Check) =>
  getDirections(check)
    .map(({ name, value, parentId }) => ({ name, value, parentId, courseList: undefined }))
    .sort((a, b) => b.value - a.value)

export default defineEndpoints({
  startCheckSelf: (call) => {
    requireUserWithPhone(call)
    return {
      itemResultPojoList: form.symptoms.map((group) => ({
        key: group.name,
        // The page asks for the sex only afterwards, so it doesn't get the symptoms that depend on the sex.
        selfcheckItemPojoList: group.items
          .filter(({ sex }) => sex === undefined)
          .map(({ id, name }) => ({ id, itemName: name })),
      })),
    }
  },

  submitCheckResult: (call) => {
    const { age, circumference, bloodpressure, bloodsugar } = call.fields
    const { id } = addCheck(call.db, {
      ...parseCheck(call, form),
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
    const { added, remaining, gone } = getChangedSymptoms(check, previousCheck)
    return {
      nickname: check.name,
      auth: hasRole(db, user?.userId, 'checkResults'),
      bmi: calculateBmi(check),
      healthData: getHealthData(check),
      count: countSymptomChanges(check, previousCheck),
      allListCount: getItems(getForm(check.formId).symptoms).length,
      health: { th: added, comm: remaining, bf: gone },
      reason: getSortedDirections(check).filter(({ value }) => value),
    }
  },

  checkSelfInfoContrast: ({ db, fields }) => {
    const [later, earlier] = getCheckPair(db, fields.ids)
    const { added, remaining, gone } = getChangedSymptoms(later, earlier)
    const summarize = (check: Check) => ({
      ...getHealthData(check),
      checkDate: inMilliseconds(check.time),
      reason: getSortedDirections(check),
    })
    return {
      ...countSymptomChanges(later, earlier),
      name: later.name,
      sex: later.sex,
      firstCheckInfoContrastPojo: summarize(later),
      secondCheckInfoContrastPojo: summarize(earlier),
      addCheck: added,
      stillCheck: remaining,
      delCheck: gone,
    }
  },
})
