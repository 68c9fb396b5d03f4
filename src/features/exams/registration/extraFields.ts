/**
 * Text fields in the registration form of the online exam, where all of them are required. Two are special:
 * - The employer is also part of the other exams' forms, where it may be empty. So it is sent as a field of its own.
 * - The postal code belongs to the address, so the form shows it there.
 */

export interface ExtraField {
  /** The server's name of the field. */
  key: string
  label: string
  maxLength?: number
  placeholder: string
}

/** Creates a field that may not apply to everybody. The placeholder asks those users to enter "无" ("none"). */
const createFieldAllowingNone = (key: string, label: string, maxLength?: number): ExtraField => ({
  key,
  label,
  maxLength,
  placeholder: `请填写${label}，没有则填写无`,
})

export const EMPLOYER = createFieldAllowingNone('workUnit', '工作单位')
export const POSTAL_CODE = createFieldAllowingNone('postalCode', '邮政编码', 10)

/** Fields about the user's education and work. */
export const BACKGROUND_FIELDS: ExtraField[] = [
  { key: 'nation', label: '民族', maxLength: 10, placeholder: '请填写民族' },
  { key: 'nativePlace', label: '籍贯', maxLength: 10, placeholder: '请填写籍贯' },
  createFieldAllowingNone('formalEducation', '学历', 10),
  createFieldAllowingNone('graduatedSchool', '毕业学校', 20),
  createFieldAllowingNone('major', '学习专业', 20),
  EMPLOYER,
  createFieldAllowingNone('position', '职务职称', 20),
]
export const ALL_EXTRA_FIELDS = [...BACKGROUND_FIELDS, POSTAL_CODE]

/** Returns all fields but the employer, as the JSON string that the server expects. */
export function serializeExtraFields(values: Record<string, string>): string {
  const sentFields = ALL_EXTRA_FIELDS.filter(({ key }) => key !== EMPLOYER.key)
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
