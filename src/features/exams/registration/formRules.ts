import { EXAM_STATE, type CertExamItem, type CertExamPreCheck } from '@/apis/records/exams'
import { toCents, type Amount } from '@/utils/prices'
import { isOnlineExam } from './examStatus'

/** A question about the person, which only the form for the online exam has. */
export interface ExtraField {
  field: string
  label: string
  maxLength?: number
  placeholder: string
}

const createOptionalField = (field: string, label: string, maxLength?: number): ExtraField => ({
  field,
  label,
  maxLength,
  placeholder: `请填写${label}，没有则填写无`,
})

/** The other exam has this field too. */
export const WORK_UNIT = createOptionalField('workUnit', '工作单位')
/** Stands beside the mailing address. */
export const POSTAL_CODE = createOptionalField('postalCode', '邮政编码', 10)
export const PERSONAL_FIELDS: ExtraField[] = [
  { field: 'nation', label: '民族', maxLength: 10, placeholder: '请填写民族' },
  { field: 'nativePlace', label: '籍贯', maxLength: 10, placeholder: '请填写籍贯' },
  createOptionalField('formalEducation', '学历', 10),
  createOptionalField('graduatedSchool', '毕业学校', 20),
  createOptionalField('major', '学习专业', 20),
  WORK_UNIT,
  createOptionalField('position', '职务职称', 20),
]
export const EXTRA_FIELDS = [...PERSONAL_FIELDS, POSTAL_CODE]

/** Returns the JSON text that the server expects. The work unit isn't part of it, because it is sent separately. */
export function serializeExtraFields(values: Record<string, string>): string {
  const sentFields = EXTRA_FIELDS.filter((extraField) => extraField !== WORK_UNIT)
  const rows = sentFields.map(({ field, label, maxLength }) => ({
    field,
    field_lable: label,
    input_type: 'text',
    limit_max: maxLength,
    limit_min: 1,
    value: values[field],
  }))
  return JSON.stringify(rows)
}

export const canBuyItem = ({ examState }: CertExamItem) => Number(examState) === EXAM_STATE.OPEN

/** The items that are chosen when the form opens. The online exam has one item, which the user can't change. */
export function getInitialItemIds(exam: CertExamPreCheck): number[] {
  const firstItem = exam.itemPriceList?.find((item) => isOnlineExam(exam) || canBuyItem(item))
  return firstItem ? [firstItem.itemId] : []
}

/** In cents. */
export function getTotals(items: CertExamItem[]) {
  const price = sumCents(items.map(({ entryPrice }) => entryPrice))
  const discount = sumCents(items.map(({ couponPrice }) => couponPrice))
  return {
    total: Math.max(0, price - discount),
    originalTotal: sumCents(items.map(({ scribingPrice }) => scribingPrice)),
  }
}

const sumCents = (amounts: Amount[]) => amounts.reduce<number>((sum, amount) => sum + toCents(amount ?? 0), 0)
