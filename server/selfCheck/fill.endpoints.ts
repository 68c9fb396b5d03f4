/*
 * Lets the app show a self-check form, prefill it and submit it. The read endpoints find the form
 * by the request's id and reshape its groups into the field names that the app expects. Details
 * known from a friend's entry or from the person's latest check of the main form are sent along.
 * Submitting combines the validated answers with name, birthday and age into a new check.
 */
import { addCheck, ageAt, checksOf, timesFilled } from '../world/selfCheck/checks'
import { answersOf } from './findings'
import { formOf, forms, MAIN_FORM, NOT_GIVEN, symptomsFor } from '../world/selfCheck/forms'
import { friendOf } from './friends'
import { itemsOf } from '../world/selfCheck/items'
import { birthdayIn, filler, sexIn, submitted } from './submission'
import { holds } from '../world/account/standing'
import { family, lookUp, refuse, type Call } from '../core/family'
import { inMs } from '../core/time'
import { html } from '../world/lessons/content'

/**
 * The values are keys of a form, so the result can index it directly: type 1 reads `form.good`,
 * type 2 reads `form.bad`.
 */
const HABITS = { 1: 'good', 2: 'bad' } as const

/** The person whom a call is about, with their latest check of the main form. */
function personIn(call: Call) {
  const { userId } = filler(call)
  const friend = friendOf(call)
  return { friend, latest: checksOf(call.world, { userId, friendId: friend?.id }, MAIN_FORM).at(0) }
}

export default family({
  getSelfCheckList: ({ world }) =>
    forms.map(({ id, name, topic }) => ({
      id,
      name,
      imgUrl: `/static/cover/${topic}-${id}.png`,
      countNumber: timesFilled(world, id),
    })),

  selfCheckIntroduce: (call) => {
    const { userId } = filler(call)
    const { id, name, topic, text, sex, steps, restricted, prompt } = formOf(call.fields.id)
    // `auth` is false only if the form is restricted and the user doesn't hold `checkResults`.
    return {
      name,
      image: `/static/cover/${topic}-${id}.png`,
      content: html(text, call.origin),
      examineCount: timesFilled(call.world, id),
      sex,
      pageAddress: JSON.stringify(steps),
      auth: !restricted || holds(call.world, userId, 'checkResults'),
      prompt,
    }
  },

  getSelfCheckItem: ({ fields }) => ({
    selfCheckItemList: symptomsFor(formOf(fields.id), sexIn(fields.sex)).map(({ name, items }) => ({
      key: name,
      selfCheckItemPojoList: items.map(({ id, name }) => ({ id, itemName: name })),
    })),
  }),

  getDiseaseList: ({ fields }) =>
    formOf(fields.id).diseases.map(({ id, name, items }) => ({ id, name, diseaseVOList: items })),

  selfCheckHabitList: (call) => {
    const { friend, latest } = personIn(call)
    const form = formOf(call.fields.id)
    const kind = lookUp(HABITS, call.fields.habitType) ?? refuse(1, '习惯类型有误')
    // On the main form, a friend's own sex takes precedence over the one in the latest check.
    // `NOT_GIVEN` applies if there is neither.
    return {
      sex: form.id === MAIN_FORM ? ((friend ?? latest)?.sex ?? NOT_GIVEN) : form.sex,
      selfCheckHabitPojoList: form[kind].map(({ id, name, items }) => ({
        groupId: id,
        groupName: name,
        selfCheckHabitList: items,
      })),
    }
  },

  getSelfCheckUserInfo: (call) => {
    const { friend, latest } = personIn(call)
    // For a friend without a birthday, the latest check supplies it. Height and weight come from
    // that check alone.
    return {
      name: friend?.friendName ?? latest?.name,
      birthday: inMs(friend?.birthday ?? latest?.birthday),
      height: latest?.height,
      weight: latest?.weight,
      diseaseAllList: itemsOf(formOf(MAIN_FORM).diseases),
      diseaseList: answersOf(latest).diseases,
    }
  },

  submitSelfCheck: (call) => {
    const { world, fields } = call
    const answers = submitted(call, formOf(fields.id))
    const birthday = birthdayIn(call)
    // The name is checked while this argument is built, so before the check is added. A `source`
    // of 0 becomes undefined.
    const check = addCheck(world, {
      ...answers,
      name: fields.name || refuse(1, '姓名不能为空'),
      birthday,
      age: ageAt(world.now(), birthday),
      remark: fields.remark ?? '',
      source: Number(fields.source) || undefined,
    })
    return { selfCheckId: check.id }
  },
})
