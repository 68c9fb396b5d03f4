import type { Sex } from '@/components/form/choices'
import type { Cleaner } from '@/components/form/text'
import { sexCode } from '@/features/selfCheck/person'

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

const MISSING: Array<[keyof HealthForm, string]> = [
  ['sex', '请选择性别'],
  ['age', '请选择年龄'],
  ['height', '请选择身高'],
  ['weight', '请选择体重'],
]

export const firstMissing = (form: HealthForm) => MISSING.find(([field]) => !form[field])?.[1]

/** What wasn't measured goes out as 0. */
export const healthFields = ({ sex, height, weight, age, waistline, bloodPressure, bloodSugar }: HealthForm) => ({
  sex: sex && sexCode(sex),
  height,
  weight,
  age,
  circumference: Number.parseInt(waistline, 10) || 0,
  bloodpressure: bloodPressure || 0,
  bloodsugar: Number.parseFloat(bloodSugar) || 0,
})
