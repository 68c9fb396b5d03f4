/** Validates the enrollment profile, and converts it from and to the server's fields. */

import type { ProfileFields, ProfileKey } from '@/apis/records/programme'
import { profileGroups, type ProfileFieldSpec } from './questions'

const FIELDS = profileGroups.flatMap((group) => group.fields)

/** The values of the form's inputs. Numbers are strings, too. */
export type ProfileValues = Record<ProfileKey, string>
export type ProfileErrors = Partial<ProfileValues>

/** Converts the server's profile into values for the form. Without a profile, all values are empty. */
export const toFormValues = (source?: ProfileFields | null) =>
  Object.fromEntries(FIELDS.map(({ key }) => [key, String(source?.[key] ?? '')])) as ProfileValues

/** Returns a message for each invalid field. */
export function validateProfile(values: ProfileValues): ProfileErrors {
  const errors = FIELDS.map((field) => [field.key, getFieldError(field, values[field.key].trim())])
  return Object.fromEntries(errors.filter(([, error]) => error))
}

/** Returns a message for an invalid value, or an empty string. */
function getFieldError({ label, required, maxLength, integerRange }: ProfileFieldSpec, text: string): string {
  if (!text) return required ? `请填写${label}` : ''
  if (maxLength && text.length > maxLength) return `最多填写 ${maxLength} 个字`
  if (!integerRange) return ''
  const { min, max } = integerRange
  const isInRange = /^\d+$/.test(text) && Number(text) >= min && Number(text) <= max
  return isInRange ? '' : `请输入 ${min}–${max} 的整数`
}

/** Returns the fields to send. Leaves out empty numbers, because the server accepts only numbers in these fields. */
export function toRequestFields(values: ProfileValues): ProfileFields {
  const fields: ProfileFields = {}
  for (const { key, integerRange } of FIELDS) {
    const text = values[key].trim()
    if (!integerRange) fields[key] = text
    else if (text) fields[key] = Number(text)
  }
  return fields
}

/** Whether two forms send the same fields to the server. Whitespace around the values makes no difference. */
export const isSameProfile = (a: ProfileValues, b: ProfileValues) =>
  JSON.stringify(toRequestFields(a)) === JSON.stringify(toRequestFields(b))

// The platform's names for these functions.
export {
  toFormValues as profileValues,
  validateProfile as profileValidationErrors,
  toRequestFields as profileRequestValues,
}
