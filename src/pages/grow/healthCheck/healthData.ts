import type { Sex } from '@/components/form/choices'
import type { Cleaner } from '@/components/form/text'
import { toSexCode } from '@/features/selfCheck/person'

export interface HealthForm {
  sex?: Sex
  age?: number
  height?: number
  weight?: number
  bloodSugar: string
  bloodPressure: string
  waistline: string
}

export const cleanSugar: Cleaner = (text) => text.replace(/[^\d.]/g, '')
export const cleanPressure: Cleaner = (text) => text.replace(/[^\d/-]/g, '')

const REQUIRED_FIELDS: Array<{ field: keyof HealthForm; message: string }> = [
  { field: 'sex', message: '请选择性别' },
  { field: 'age', message: '请选择年龄' },
  { field: 'height', message: '请选择身高' },
  { field: 'weight', message: '请选择体重' },
]

/** Says which field the user still has to fill in. `undefined` if the form is complete. */
export const getMissingFieldMessage = (form: HealthForm) => REQUIRED_FIELDS.find(({ field }) => !form[field])?.message

/** The fields of the request. It has 0 for measurements that the user has left out. */
export const toRequestFields = ({ sex, height, weight, age, waistline, bloodPressure, bloodSugar }: HealthForm) => ({
  sex: sex && toSexCode(sex),
  height,
  weight,
  age,
  circumference: Number.parseInt(waistline, 10) || 0,
  bloodpressure: bloodPressure || 0,
  bloodsugar: Number.parseFloat(bloodSugar) || 0,
})
