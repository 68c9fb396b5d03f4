/**
 * The endpoints for the forms of self-checks, for the items that users can select in each step, and for the submission
 * of a check.
 */

import { HABIT_TYPE, SELF_CHECK_SEX } from '../../src/apis/records/selfCheck'
import { defineEndpoints, throwRejection, type Call } from '../core/endpoints'
import { sendAsMilliseconds } from '../core/time'
import { toHtml } from '../database/lessons/toHtml'
import { getAge } from '../database/selfCheck/birthdays'
import { addCheck, countChecks, getChecksOf } from '../database/selfCheck/checks'
import { forms, getForm, getSymptomGroups, MAIN_FORM_ID, type Form } from '../database/selfCheck/forms'
import { getItemsOfGroups } from '../database/selfCheck/items'
import { getAnswers } from './answers'
import { findSex, getRequestedFriend, parseBirthday, parseCheck, requireUserWithPhone } from './fields'
import { isStudent } from './students'

export default defineEndpoints({
  /** The forms from which the user can choose. */
  getSelfCheckList: ({ db }) =>
    forms.map(({ id, name, coverUrl }) => ({ id, name, imgUrl: coverUrl, countNumber: countChecks(db, id) })),

  /** A form with its introduction. */
  selfCheckIntroduce: (call) => {
    const { userId } = requireUserWithPhone(call)
    const form = getForm(call.fields.id)
    const canUseForm = !form.isForStudents || isStudent(call.db, userId)
    return {
      name: form.name,
      image: form.coverUrl,
      content: toHtml(form.introduction, call.origin),
      examineCount: countChecks(call.db, form.id),
      sex: form.sex,
      pageAddress: JSON.stringify(form.stepPaths),
      auth: canUseForm,
      prompt: form.notice,
    }
  },

  /** The symptoms from which the user selects. */
  getSelfCheckItem: (call) => {
    const groups = getSymptomGroups(getForm(call.fields.id), findSex(call))
    return {
      selfCheckItemList: groups.map((group) => ({
        key: group.name,
        selfCheckItemPojoList: group.items.map(({ id, name }) => ({ id, itemName: name })),
      })),
    }
  },

  /** The diseases from which the user selects. */
  getDiseaseList: ({ fields }) =>
    getForm(fields.id).diseases.map(({ id, name, items }) => ({ id, name, diseaseVOList: items })),

  /** The good or the bad habits from which the user selects. */
  selfCheckHabitList: (call) => {
    const { friend, latestCheck } = getFriendAndLatestCheck(call)
    const form = getForm(call.fields.id)
    const groups = getHabitGroups(form, Number(call.fields.habitType))
    const personSex = friend?.sex ?? latestCheck?.sex ?? SELF_CHECK_SEX.UNKNOWN
    return {
      // The platform suggests a sex for the steps that follow. The app prefers the one that the user has selected.
      sex: form.id === MAIN_FORM_ID ? personSex : form.sex,
      selfCheckHabitPojoList: groups.map(({ id, name, items }) => ({
        groupId: id,
        groupName: name,
        selfCheckHabitList: items,
      })),
    }
  },

  /** What is already known about the person, to fill in the last page of a check. */
  getSelfCheckUserInfo: (call) => {
    const { friend, latestCheck } = getFriendAndLatestCheck(call)
    return {
      name: friend?.friendName ?? latestCheck?.name,
      birthday: sendAsMilliseconds(friend?.birthday ?? latestCheck?.birthday),
      height: latestCheck?.height,
      weight: latestCheck?.weight,
      // The request names no form. Only the main form asks for diseases.
      diseaseAllList: getItemsOfGroups(getForm(MAIN_FORM_ID).diseases),
      diseaseList: getAnswers(latestCheck).diseases,
    }
  },

  /** Stores a new check. */
  submitSelfCheck: (call) => {
    const { db, fields } = call
    const checkFields = parseCheck(call, getForm(fields.id))
    const birthday = parseBirthday(call)
    if (!fields.name) return throwRejection('姓名不能为空')
    const check = addCheck(db, {
      ...checkFields,
      name: fields.name,
      birthday,
      age: getAge(db.now(), birthday),
      askedCategories: fields.remark ?? '', // The app knows which steps it has shown.
      source: fields.source,
    })
    return { selfCheckId: check.id }
  },
})

/**
 * Returns the friend whom the request is about, and the friend's latest check with the main form. If the request is
 * about the current user, `friend` is missing, and the check is the user's own.
 */
function getFriendAndLatestCheck(call: Call) {
  const { userId } = requireUserWithPhone(call)
  const friend = getRequestedFriend(call)
  const latestCheck = getChecksOf(call.db, { userId, friendId: friend?.id }, MAIN_FORM_ID).at(0)
  return { friend, latestCheck }
}

function getHabitGroups(form: Form, habitType: number) {
  if (habitType === HABIT_TYPE.GOOD) return form.goodHabits
  if (habitType === HABIT_TYPE.BAD) return form.badHabits
  return throwRejection('习惯类型有误')
}
