import { rejectRequest, rejectWithCode, type Call } from '../core/endpoints'
import { getSymptomGroups, type Form } from '../database/selfCheck/forms'
import { FEMALE, getItems, MALE, type Group } from '../database/selfCheck/items'
import { getFriend } from './friends'

/** Reads the fields of a request, and rejects it if they aren't valid. */

const PHONE_REQUIRED = 201

/** The forms are for users with a phone number. Guests get the same error as users without one. */
export const requireUserWithPhone = ({ user }: Call) =>
  user?.telephone ? user : rejectWithCode(PHONE_REQUIRED, '请先登录并绑定手机号')

export const parseSex = (field?: string) => [MALE, FEMALE].find((sex) => String(sex) === field)

/** `label` names the field in the error message. */
export function parseNumber(field: string | undefined, min: number, max: number, label: string): number {
  const value = Number(field || NaN)
  return value >= min && value <= max ? value : rejectRequest(`${label}有误`)
}

const MIN_BIRTHDAY = Date.UTC(1919, 11, 31)
export const parseBirthday = ({ db, fields }: Call) => parseNumber(fields.birthday, MIN_BIRTHDAY, db.now(), '出生日期')

function parseItemIds(field = '', groups: Group[]): number[] {
  const ids = field.split(',').filter(Boolean).map(Number)
  const validIds = getItems(groups).map(({ id }) => id)
  return ids.every((id) => validIds.includes(id)) ? [...new Set(ids)] : rejectRequest('自检项目不存在')
}

/** The fields that the newer and the older check have in common. */
export function parseCheck(call: Call, form: Form) {
  const { fields } = call
  const { userId } = requireUserWithPhone(call)
  const sex = parseSex(fields.sex) ?? rejectRequest('请选择性别')
  const itemIds = parseItemIds(fields.itemIds, getSymptomGroups(form, sex))
  if (!itemIds.length) rejectRequest('请至少选择一个症状')
  return {
    formId: form.id,
    userId,
    friendId: getFriend(call)?.id,
    shareId: Number(fields.shareId) || undefined,
    sex,
    height: parseNumber(fields.height, 20, 300, '身高'),
    weight: parseNumber(fields.weight, 20, 200, '体重'),
    itemIds,
    habitIds: parseItemIds(fields.habitIds, [...form.good, ...form.bad]),
    diseaseIds: parseItemIds(fields.diseaseIds, form.diseases),
  }
}
