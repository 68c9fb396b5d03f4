import { SELF_CHECK_SEX } from '../../src/apis/records/selfCheck'
import { rejectRequest, rejectWithCode, type Call } from '../core/endpoints'
import type { User } from '../core/users'
import { getSymptomGroups, type Form } from '../database/selfCheck/forms'
import { getItems, type ItemGroup } from '../database/selfCheck/items'
import { getFriend } from './friends'

/**
 * Functions for health self-checks that read the fields of a request, and reject the request if a field isn't valid.
 */

const PHONE_REQUIRED = 201

/** The forms are for users with a phone number. Guests get the same error as users without one. */
export const requireUserWithPhone = ({ user }: Call): User =>
  user?.telephone ? user : rejectWithCode(PHONE_REQUIRED, '请先登录并绑定手机号')

/** Returns `undefined` if the request doesn't say whether the person is male or female. */
export const parseSex = (field?: string) =>
  [SELF_CHECK_SEX.MALE, SELF_CHECK_SEX.FEMALE].find((sex) => String(sex) === field)

/** `label` names the field in the error message. */
export function parseNumber(field: string | undefined, min: number, max: number, label: string): number {
  const isValid = Boolean(field) && Number(field) >= min && Number(field) <= max
  return isValid ? Number(field) : rejectRequest(`${label}有误`)
}

const MIN_BIRTHDAY = Date.UTC(1919, 11, 31)
export const parseBirthday = ({ db, fields }: Call) => parseNumber(fields.birthday, MIN_BIRTHDAY, db.now(), '出生日期')

/** `field` contains ids with commas between them. All of them have to belong to `groups`. */
function parseItemIds(field = '', groups: ItemGroup[]): number[] {
  const ids = field.split(',').filter(Boolean).map(Number)
  const validIds = getItems(groups).map(({ id }) => id)
  const areValid = ids.every((id) => validIds.includes(id))
  return areValid ? [...new Set(ids)] : rejectRequest('自检项目不存在')
}

/** Reads the fields that the newer and the older check have in common. */
export function parseCheck(call: Call, form: Form) {
  const { fields } = call
  const { userId } = requireUserWithPhone(call)
  const sex = parseSex(fields.sex) ?? rejectRequest('请选择性别')
  const symptomIds = parseItemIds(fields.itemIds, getSymptomGroups(form, sex))
  if (!symptomIds.length) rejectRequest('请至少选择一个症状')
  return {
    formId: form.id,
    userId,
    friendId: getFriend(call)?.id,
    shareId: Number(fields.shareId) || undefined,
    sex,
    height: parseNumber(fields.height, 20, 300, '身高'),
    weight: parseNumber(fields.weight, 20, 200, '体重'),
    symptomIds,
    habitIds: parseItemIds(fields.habitIds, [...form.goodHabits, ...form.badHabits]),
    diseaseIds: parseItemIds(fields.diseaseIds, form.diseases),
  }
}
