/*
 * Supplies the registration form with its text fields, its preselected item and its prices. One
 * list of fields feeds the JSON, where each value is looked up by `field`, so a key missing from
 * `values` yields a row without `value`. Coupons are deducted from the whole sum, which stops at
 * 0: prices of 100 and 50 cents with coupons of 120 and 0 give 30.
 */
import { EXAM_STATE, type CertExamItem, type CertExamPreCheck } from '@/apis/records/exams'
import { toCents, type Amount } from '@/utils/prices'
import { isOnline } from './standing'

/** The rules of the registration form. */

export interface ExtraField {
  field: string
  label: string
  max?: number
  placeholder: string
}

const optional = (field: string, label: string, max?: number): ExtraField => ({
  field,
  label,
  max,
  placeholder: `请填写${label}，没有则填写无`,
})

/**
 * `extendFieldList` leaves this field out by comparing object identity, so the list must hold this
 * very object, not a copy.
 */
export const WORK_UNIT = optional('workUnit', '工作单位')
export const POSTAL_CODE = optional('postalCode', '邮政编码', 10)
/** What the online exam asks about the person. */
export const EXTRA_FIELDS: ExtraField[] = [
  { field: 'nation', label: '民族', max: 10, placeholder: '请填写民族' },
  { field: 'nativePlace', label: '籍贯', max: 10, placeholder: '请填写籍贯' },
  optional('formalEducation', '学历', 10),
  optional('graduatedSchool', '毕业学校', 20),
  optional('major', '学习专业', 20),
  WORK_UNIT,
  optional('position', '职务职称', 20),
]
export const ALL_EXTRAS = [...EXTRA_FIELDS, POSTAL_CODE]

/** As JSON text. The work unit travels in a field of its own. */
export const extendFieldList = (values: Record<string, string>) =>
  JSON.stringify(
    ALL_EXTRAS.filter((one) => one !== WORK_UNIT).map(({ field, label, max }) => ({
      field,
      field_lable: label,
      input_type: 'text',
      limit_max: max,
      limit_min: 1,
      value: values[field],
    })),
  )

export const isOpen = ({ examState }: CertExamItem) => Number(examState) === EXAM_STATE.OPEN

/**
 * The online exam takes its first item whatever its state. Otherwise the first open item is
 * chosen, or none.
 */
export function firstChoice(check: CertExamPreCheck): number[] {
  const first = check.itemPriceList?.find((item) => isOnline(check) || isOpen(item))
  return first ? [first.itemId] : []
}

const sum = (amounts: Amount[]) => amounts.reduce<number>((total, amount) => total + toCents(amount ?? 0), 0)

/** In cents. */
export const totalsOf = (items: CertExamItem[]) => ({
  total: Math.max(0, sum(items.map((one) => one.entryPrice)) - sum(items.map((one) => one.couponPrice))),
  struck: sum(items.map((one) => one.scribingPrice)),
})
