import { ref } from 'vue'
import { ALL_EXTRA_FIELDS, type ExtraField } from './extraFields'
import { useExtraFieldsDraft } from './useExtraFieldsDraft'

/** The values of the extra fields in the registration form, and the errors of those that are empty. */
export function useExtraFields(certExamId: string) {
  /** By the `key` of the field. */
  const { content: values } = useExtraFieldsDraft(certExamId)
  const areErrorsVisible = ref(false)

  const getEmptyError = ({ key, label }: ExtraField) => (values.value[key] ? undefined : `${label}不能为空`)

  /** Returns the error that the form shows below a field, or an empty string. */
  function getError(extraField: ExtraField): string {
    const error = getEmptyError(extraField)
    return error && areErrorsVisible.value ? `*${error}` : ''
  }

  /** Shows an error at each empty field, and returns the first error, if there is one. */
  function validate(): string | undefined {
    areErrorsVisible.value = true
    return ALL_EXTRA_FIELDS.map(getEmptyError).find(Boolean)
  }

  return { values, getError, validate }
}
