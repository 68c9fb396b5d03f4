/**
 * Fields about the user's background in the registration form of the online exam. Of these, other exams only have the
 * employer.
 */

export interface ExtraField {
  /** The server's name of the field. */
  key: string
  label: string
  maxLength?: number
  placeholder: string
}

/** A required field. Its placeholder asks the user to enter "无" if there is nothing to say. */
const createFieldWithNoneHint = (key: string, label: string, maxLength?: number): ExtraField => ({
  key,
  label,
  maxLength,
  placeholder: `请填写${label}，没有则填写无`,
})

/** In the forms of all other exams, this field may be empty. */
export const EMPLOYER = createFieldWithNoneHint('workUnit', '工作单位')
/** The form shows this field below the postal address, not with the background fields. */
export const POSTAL_CODE = createFieldWithNoneHint('postalCode', '邮政编码', 10)
export const BACKGROUND_FIELDS: ExtraField[] = [
  { key: 'nation', label: '民族', maxLength: 10, placeholder: '请填写民族' },
  { key: 'nativePlace', label: '籍贯', maxLength: 10, placeholder: '请填写籍贯' },
  createFieldWithNoneHint('formalEducation', '学历', 10),
  createFieldWithNoneHint('graduatedSchool', '毕业学校', 20),
  createFieldWithNoneHint('major', '学习专业', 20),
  EMPLOYER,
  createFieldWithNoneHint('position', '职务职称', 20),
]
export const ALL_EXTRA_FIELDS = [...BACKGROUND_FIELDS, POSTAL_CODE]

/** Returns the JSON string that the server expects. The employer isn't part of it, because it is sent separately. */
export function serializeExtraFields(values: Record<string, string>): string {
  const sentFields = ALL_EXTRA_FIELDS.filter((extraField) => extraField !== EMPLOYER)
  const rows = sentFields.map(({ key, label, maxLength }) => ({
    field: key,
    field_lable: label, // The server spells it like this.
    input_type: 'text',
    limit_max: maxLength,
    limit_min: 1,
    value: values[key],
  }))
  return JSON.stringify(rows)
}
