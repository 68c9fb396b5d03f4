/** Questions about the user that only the registration form of the online exam has. */

export interface ExtraField {
  /** The server's name of the field. */
  key: string
  label: string
  maxLength?: number
  placeholder: string
}

/** A field for which the user enters "无" if there is nothing to say. It must not be empty. */
const createFieldThatAllowsNone = (key: string, label: string, maxLength?: number): ExtraField => ({
  key,
  label,
  maxLength,
  placeholder: `请填写${label}，没有则填写无`,
})

/** The forms of all other exams have this field, too, but there it may be empty. */
export const WORK_UNIT = createFieldThatAllowsNone('workUnit', '工作单位')
/** The form shows this field below the postal address, not with the other extra fields. */
export const POSTAL_CODE = createFieldThatAllowsNone('postalCode', '邮政编码', 10)
export const PERSONAL_FIELDS: ExtraField[] = [
  { key: 'nation', label: '民族', maxLength: 10, placeholder: '请填写民族' },
  { key: 'nativePlace', label: '籍贯', maxLength: 10, placeholder: '请填写籍贯' },
  createFieldThatAllowsNone('formalEducation', '学历', 10),
  createFieldThatAllowsNone('graduatedSchool', '毕业学校', 20),
  createFieldThatAllowsNone('major', '学习专业', 20),
  WORK_UNIT,
  createFieldThatAllowsNone('position', '职务职称', 20),
]
export const EXTRA_FIELDS = [...PERSONAL_FIELDS, POSTAL_CODE]

/** Returns the JSON string that the server expects. The work unit isn't part of it, because it is sent separately. */
export function serializeExtraFields(values: Record<string, string>): string {
  const sentFields = EXTRA_FIELDS.filter((extraField) => extraField !== WORK_UNIT)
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
