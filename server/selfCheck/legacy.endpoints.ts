import { addCheck, checkBefore, checkOf, pairOf, type Check } from '../world/selfCheck/checks'
import { answersOf, bmiOf, changes, directionsOf, symptomCounts } from './findings'
import { formOf, MAIN_FORM } from '../world/selfCheck/forms'
import { friendOf } from './friends'
import { itemsOf, type Symptom } from '../world/selfCheck/items'
import { filler, numberIn, submitted } from './submission'
import { holds } from '../world/account/standing'
import { family } from '../core/family'
import { inMs } from '../core/time'

/** The older single-page check asks the main form's symptoms, and reads and writes the same checks. */

const form = formOf(MAIN_FORM)
const SYMPTOMS_ONLY = '0,0,0'

function changedRows(check: Check, earlier?: Check) {
  const { added, stayed, gone } = changes(answersOf(check).symptoms, answersOf(earlier).symptoms)
  const row = ({ id, name, notes }: Symptom) => ({ id, itemName: name, reasonName: notes })
  return [added, stayed, gone].map((symptoms) => symptoms.map(row))
}

function healthData(check: Check) {
  const { sex, age, height, weight, circumference, bloodpressure, bloodsugar } = check
  return { sex, age, height, weight, circumference, bloodpressure, bloodsugar, bmi: bmiOf(check) }
}

const strongestFirst = (check: Check) =>
  directionsOf(check)
    .map(({ name, value, parentId }) => ({ name, value, parentId, courseList: undefined }))
    .sort((a, b) => b.value - a.value)

export default family({
  startCheckSelf: (call) => {
    filler(call)
    return {
      itemResultPojoList: form.symptoms.map(({ name, items }) => ({
        key: name,
        // The page asks for the sex only afterwards.
        selfcheckItemPojoList: items
          .filter(({ sex }) => sex === undefined)
          .map(({ id, name }) => ({ id, itemName: name })),
      })),
    }
  },

  submitCheckResult: (call) => {
    const { age, circumference, bloodpressure, bloodsugar } = call.fields
    const { id } = addCheck(call.world, {
      ...submitted(call, form),
      name: friendOf(call)?.friendName ?? call.me().nickName,
      age: numberIn(age, 15, 110, '年龄'),
      remark: SYMPTOMS_ONLY,
      circumference: Number(circumference),
      bloodpressure,
      bloodsugar: Number(bloodsugar),
    })
    return { healthData: { id } }
  },

  checkSelf: ({ world, fields, member }) => {
    const check = checkOf(world, fields.id)
    const earlier = checkBefore(world, check)
    const [th, comm, bf] = changedRows(check, earlier)
    return {
      nickname: check.name,
      auth: holds(world, member?.userId, 'checkResults'),
      bmi: bmiOf(check),
      healthData: healthData(check),
      count: symptomCounts(check, earlier),
      allListCount: itemsOf(formOf(check.formId).symptoms).length,
      health: { th, comm, bf },
      reason: strongestFirst(check).filter(({ value }) => value),
    }
  },

  checkSelfInfoContrast: ({ world, fields }) => {
    const [later, earlier] = pairOf(world, fields.ids)
    const [addCheck, stillCheck, delCheck] = changedRows(later, earlier)
    const summary = (check: Check) => ({
      ...healthData(check),
      checkDate: inMs(check.time),
      reason: strongestFirst(check),
    })
    return {
      ...symptomCounts(later, earlier),
      name: later.name,
      sex: later.sex,
      firstCheckInfoContrastPojo: summary(later),
      secondCheckInfoContrastPojo: summary(earlier),
      addCheck,
      stillCheck,
      delCheck,
    }
  },
})
