import { HABIT_TYPE, SELF_CHECK_SEX } from '../../src/apis/records/selfCheck'
import { defineEndpoints, rejectRequest, type Call } from '../core/endpoints'
import { inMilliseconds } from '../core/time'
import { hasRole } from '../database/account/roles'
import { toHtml } from '../database/lessons/toHtml'
import { getAge } from '../database/selfCheck/age'
import { addCheck, countChecks, getChecksOf } from '../database/selfCheck/checks'
import { forms, getForm, getSymptomGroups, MAIN_FORM_ID, type Form } from '../database/selfCheck/forms'
import { getItems } from '../database/selfCheck/items'
import { getAnswers } from './answers'
import { parseBirthday, parseCheck, parseSex, requireUserWithPhone } from './fields'
import { getFriend } from './friends'

/** The forms for self-checks, their questions, and the submission of a check. */

export default defineEndpoints({
  getSelfCheckList: ({ db }) =>
    forms.map(({ id, name, coverUrl }) => ({ id, name, imgUrl: coverUrl, countNumber: countChecks(db, id) })),

  selfCheckIntroduce: (call) => {
    const { userId } = requireUserWithPhone(call)
    const form = getForm(call.fields.id)
    return {
      name: form.name,
      image: form.coverUrl,
      content: toHtml(form.introduction, call.origin),
      examineCount: countChecks(call.db, form.id),
      sex: form.sex,
      pageAddress: JSON.stringify(form.steps),
      auth: !form.isForStudents || hasRole(call.db, userId, 'checkResults'),
      prompt: form.notice,
    }
  },

  getSelfCheckItem: ({ fields }) => ({
    selfCheckItemList: getSymptomGroups(getForm(fields.id), parseSex(fields.sex)).map((group) => ({
      key: group.name,
      selfCheckItemPojoList: group.items.map(({ id, name }) => ({ id, itemName: name })),
    })),
  }),

  getDiseaseList: ({ fields }) =>
    getForm(fields.id).diseases.map(({ id, name, items }) => ({ id, name, diseaseVOList: items })),

  selfCheckHabitList: (call) => {
    const { friend, latestCheck } = getPerson(call)
    const form = getForm(call.fields.id)
    const personSex = (friend ?? latestCheck)?.sex ?? SELF_CHECK_SEX.UNKNOWN
    return {
      sex: form.id === MAIN_FORM_ID ? personSex : form.sex,
      selfCheckHabitPojoList: getHabitGroups(form, Number(call.fields.habitType)).map(({ id, name, items }) => ({
        groupId: id,
        groupName: name,
        selfCheckHabitList: items,
      })),
    }
  },

  getSelfCheckUserInfo: (call) => {
    const { friend, latestCheck } = getPerson(call)
    return {
      name: friend?.friendName ?? latestCheck?.name,
      birthday: inMilliseconds(friend?.birthday ?? latestCheck?.birthday),
      height: latestCheck?.height,
      weight: latestCheck?.weight,
      diseaseAllList: getItems(getForm(MAIN_FORM_ID).diseases),
      diseaseList: getAnswers(latestCheck).diseases,
    }
  },

  submitSelfCheck: (call) => {
    const { db, fields } = call
    const answers = parseCheck(call, getForm(fields.id))
    const birthday = parseBirthday(call)
    const check = addCheck(db, {
      ...answers,
      name: fields.name || rejectRequest('姓名不能为空'),
      birthday,
      age: getAge(db.now(), birthday),
      remark: fields.remark ?? '',
      source: fields.source,
    })
    return { selfCheckId: check.id }
  },
})

/** Returns the person whom the request is about. `friend` is missing if this is the current user. */
function getPerson(call: Call) {
  const { userId } = requireUserWithPhone(call)
  const friend = getFriend(call)
  const latestCheck = getChecksOf(call.db, { userId, friendId: friend?.id }, MAIN_FORM_ID).at(0)
  return { friend, latestCheck }
}

function getHabitGroups(form: Form, habitType: number) {
  if (habitType === HABIT_TYPE.GOOD) return form.goodHabits
  if (habitType === HABIT_TYPE.BAD) return form.badHabits
  return rejectRequest('习惯类型有误')
}
