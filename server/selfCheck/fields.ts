/**
 * Functions that read the fields of requests about health self-checks. They reject the request if a field isn't valid.
 */

import { SELF_CHECK_SEX } from '../../src/apis/records/selfCheck'
import { throwRejection, throwRejectionWithCode, RESPONSE_CODE, type Call } from '../core/endpoints'
import { parseIds } from '../core/lists'
import type { User } from '../core/users'
import { getSymptomGroups, type Form } from '../database/selfCheck/forms'
import { getFriends, type Friend } from '../database/selfCheck/friends'
import { getItemsOfGroups, type ItemGroup } from '../database/selfCheck/items'

/** Returns the user, or rejects the request if they have no phone number. Guests get the same error. */
export function requireUserWithPhone({ user }: Call): User {
  if (!user?.telephone) return throwRejectionWithCode(RESPONSE_CODE.PHONE_REQUIRED, '请先登录并绑定手机号')
  return user
}

/**
 * Returns the friend whom the request is about. Without a `friendId`, or with 0, the request is about the user, and the
 * result is `undefined`. Rejects the request if the user has no friend with this id.
 */
export function getRequestedFriend({ db, fields, requireUser }: Call): Friend | undefined {
  const { userId } = requireUser()
  const friendId = Number(fields.friendId)
  if (!friendId) return undefined
  const friend = getFriends(db).find((row) => row.id === friendId && row.userId === userId)
  return friend ?? throwRejection('好友不存在')
}

/** Returns `undefined` if the request doesn't say whether the person is male or female. */
export function findSex({ fields }: Call): number | undefined {
  if (fields.sex === String(SELF_CHECK_SEX.MALE)) return SELF_CHECK_SEX.MALE
  if (fields.sex === String(SELF_CHECK_SEX.FEMALE)) return SELF_CHECK_SEX.FEMALE
  return undefined
}

export const requireSex = (call: Call): number => findSex(call) ?? throwRejection('请选择性别')

interface NumberRules {
  min: number
  max: number
  /** Names the field in the error message. */
  label: string
}

export function parseNumber(field: string | undefined, { min, max, label }: NumberRules): number {
  const isValid = Boolean(field) && Number(field) >= min && Number(field) <= max
  if (!isValid) return throwRejection(`${label}有误`)
  return Number(field)
}

/**
 * The app offers birthdays from January 1, 1920, and sends midnight in the phone's time zone. In China and everywhere
 * else east of Greenwich, it is still December 31 in UTC then.
 */
const MIN_BIRTHDAY = Date.UTC(1919, 11, 31)
export const parseBirthday = ({ db, fields }: Call) =>
  parseNumber(fields.birthday, { min: MIN_BIRTHDAY, max: db.now(), label: '出生日期' })

/** Returns the ids in `field`. Rejects the request if one of them doesn't belong to an item of `groups`. */
function parseItemIds(field: string | undefined, groups: ItemGroup[]): number[] {
  const ids = parseIds(field)
  const validIds = getItemsOfGroups(groups).map(({ id }) => id)
  const areValid = ids.every((id) => validIds.includes(id))
  if (!areValid) return throwRejection('自检项目不存在')
  return [...new Set(ids)]
}

/** Reads the fields that the app sends for both kinds of forms: those with several steps, and the old one-page form. */
export function parseCheck(call: Call, form: Form) {
  const { fields } = call
  const { userId } = requireUserWithPhone(call)
  const sex = requireSex(call)
  const symptomIds = parseItemIds(fields.itemIds, getSymptomGroups(form, sex))
  if (!symptomIds.length) return throwRejection('请至少选择一个症状')
  return {
    formId: form.id,
    userId,
    friendId: getRequestedFriend(call)?.id,
    // `shareId` is the id of the promoter, or 0 if there is none.
    promoterId: Number(fields.shareId) || undefined,
    sex,
    // The ranges of the app's pickers.
    height: parseNumber(fields.height, { min: 20, max: 300, label: '身高' }),
    weight: parseNumber(fields.weight, { min: 20, max: 200, label: '体重' }),
    symptomIds,
    habitIds: parseItemIds(fields.habitIds, [...form.goodHabits, ...form.badHabits]),
    diseaseIds: parseItemIds(fields.diseaseIds, form.diseases),
  }
}
