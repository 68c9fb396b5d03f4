/*
 * Turns the text fields of a submitted check into typed values and refuses those that don't fit
 * the form. `submitted` needs the member first, then the sex, and only then reads the ids and
 * measurements. It leaves out the birthday, which `birthdayIn` reads separately.
 */
import { symptomsFor, type Form } from '../world/selfCheck/forms'
import { friendOf } from './friends'
import { FEMALE, itemsOf, MALE, type Group } from '../world/selfCheck/items'
import { refuse, type Call } from '../core/family'

const NEEDS_PHONE = 201

/** The forms are for members with a phone; guests hear the same. */
export const filler = ({ member }: Call) => (member?.telephone ? member : refuse(NEEDS_PHONE, '请先登录并绑定手机号'))

export const sexIn = (field?: string) => [MALE, FEMALE].find((sex) => String(sex) === field)

export function numberIn(field: string | undefined, least: number, most: number, what: string): number {
  // `Number('')` would be 0, so an empty field becomes NaN, which fails both comparisons and is
  // refused. Both limits are allowed values.
  const value = Number(field || NaN)
  return value >= least && value <= most ? value : refuse(1, `${what}有误`)
}

/**
 * Months count from 0, so this is 31 December.
 */
const EARLIEST_BIRTHDAY = Date.UTC(1919, 11, 31)
export const birthdayIn = ({ world, fields }: Call) =>
  numberIn(fields.birthday, EARLIEST_BIRTHDAY, world.now(), '出生日期')

function idsIn(field = '', groups: Group[]): number[] {
  // Dropping empty parts keeps them from turning into the id 0. With 3 and 5 known, "3,,5,3" gives
  // [3, 5], and a missing field gives [].
  const ids = field.split(',').filter(Boolean).map(Number)
  const known = itemsOf(groups).map(({ id }) => id)
  return ids.every((id) => known.includes(id)) ? [...new Set(ids)] : refuse(1, '自检项目不存在')
}

/** What both kinds of check send, as far as the form allows it. */
export function submitted(call: Call, form: Form) {
  const { fields } = call
  const { userId } = filler(call)
  const sex = sexIn(fields.sex) ?? refuse(1, '请选择性别')
  // The symptoms on offer depend on the sex, so an id outside that selection is refused.
  const itemIds = idsIn(fields.itemIds, symptomsFor(form, sex))
  // `idsIn` accepts an empty list, which is fine for habits and diseases but not here.
  if (!itemIds.length) refuse(1, '请至少选择一个症状')
  return {
    formId: form.id,
    userId,
    friendId: friendOf(call)?.id,
    shareId: Number(fields.shareId) || undefined,
    sex,
    height: numberIn(fields.height, 20, 300, '身高'),
    weight: numberIn(fields.weight, 20, 200, '体重'),
    itemIds,
    habitIds: idsIn(fields.habitIds, [...form.good, ...form.bad]),
    diseaseIds: idsIn(fields.diseaseIds, form.diseases),
  }
}
