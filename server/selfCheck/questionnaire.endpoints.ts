import { defineEndpoints, rejectRequest, type Call } from '../core/endpoints'
import { findByKey } from '../core/lists'
import { inMilliseconds } from '../core/time'
import { hasRole } from '../database/account/roles'
import { toHtml } from '../database/lessons/toHtml'
import { addCheck, countSubmissions, getAge, getChecksOf } from '../database/selfCheck/checks'
import { forms, getForm, getFormCover, getSymptomGroups, MAIN_FORM_ID, UNKNOWN_SEX } from '../database/selfCheck/forms'
import { getItems } from '../database/selfCheck/items'
import { parseBirthday, parseCheck, parseSex, requireUserWithPhone } from './fields'
import { getAnswers } from './findings'
import { getFriend } from './friends'

/** The field of a form that has the habits, by `habitType`. */
const HABIT_FIELDS = { 1: 'good', 2: 'bad' } as const

/** The person whom a request is about, with their latest check of the main form. */
function getPerson(call: Call) {
  const { userId } = requireUserWithPhone(call)
  const friend = getFriend(call)
  const latestCheck = getChecksOf(call.db, { userId, friendId: friend?.id }, MAIN_FORM_ID).at(0)
  return { friend, latestCheck }
}

export default defineEndpoints({
  getSelfCheckList: ({ db }) =>
    forms.map((form) => ({
      id: form.id,
      name: form.name,
      imgUrl: getFormCover(form),
      countNumber: countSubmissions(db, form.id),
    })),

  selfCheckIntroduce: (call) => {
    const { userId } = requireUserWithPhone(call)
    const form = getForm(call.fields.id)
    return {
      name: form.name,
      image: getFormCover(form),
      content: toHtml(form.text, call.origin),
      examineCount: countSubmissions(call.db, form.id),
      sex: form.sex,
      pageAddress: JSON.stringify(form.steps),
      auth: !form.isForStudents || hasRole(call.db, userId, 'checkResults'),
      prompt: form.prompt,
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
    const habitField = findByKey(HABIT_FIELDS, call.fields.habitType) ?? rejectRequest('习惯类型有误')
    const personSex = (friend ?? latestCheck)?.sex ?? UNKNOWN_SEX
    return {
      sex: form.id === MAIN_FORM_ID ? personSex : form.sex,
      selfCheckHabitPojoList: form[habitField].map(({ id, name, items }) => ({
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
      source: Number(fields.source) || undefined,
    })
    return { selfCheckId: check.id }
  },
})
