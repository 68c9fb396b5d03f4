import type { Sex } from '@/components/form/choices'
import type { Cleaner } from '@/components/form/text'
import { toSexCode } from '@/features/selfCheck/person'

/**
 * The form for health data in the legacy health self-check. The user has to choose the first four values, which are
 * undefined until then. The text fields may stay empty.
 */
export interface HealthForm {
  sex?: Sex
  age?: number
  height?: number
  weight?: number
  bloodSugar: string
  bloodPressure: string
  waistline: string
}

/** Keeps digits and the decimal point. */
export const cleanBloodSugar: Cleaner = (text) => text.replace(/[^\d.]/g, '')

/** Keeps digits and the separator of the two values, as in `120/80` or `120-80`. */
export const cleanBloodPressure: Cleaner = (text) => text.replace(/[^\d/-]/g, '')

const REQUIRED_FIELDS: Array<{ field: keyof HealthForm; message: string }> = [
  { field: 'sex', message: '请选择性别' },
  { field: 'age', message: '请选择年龄' },
  { field: 'height', message: '请选择身高' },
  { field: 'weight', message: '请选择体重' },
]

/** Returns a message about the first required field without a value, or `undefined` if the form is complete. */
export function getMissingFieldMessage(form: HealthForm): string | undefined {
  const missingField = REQUIRED_FIELDS.find(({ field }) => !form[field]) // 0 isn't among the options.
  return missingField?.message
}

/** Converts the form to the fields that the server expects. Measurements that the user has left out are sent as 0. */
export const toRequestFields = ({ sex, height, weight, age, waistline, bloodPressure, bloodSugar }: HealthForm) => ({
  sex: sex && toSexCode(sex),
  height,
  weight,
  age,
  circumference: Number.parseInt(waistline, 10) || 0,
  bloodpressure: bloodPressure || 0,
  bloodsugar: Number.parseFloat(bloodSugar) || 0,
})
