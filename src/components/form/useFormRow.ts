import { computed, inject, provide, useId, type ComputedRef, type InjectionKey } from 'vue'

/** The attributes that link a control to the label and the error of its `FormRow`. */
interface ControlAttributes {
  id?: string
  'aria-labelledby'?: string
  'aria-describedby'?: string
  'aria-invalid'?: boolean
}
const CONTROL_ATTRIBUTES: InjectionKey<ComputedRef<ControlAttributes>> = Symbol('form row')

/**
 * For `FormRow`: provides the attributes of its control, and returns the ids for the control, the label and the error.
 */
export function provideFormRow(getError: () => string | undefined) {
  const controlId = useId()
  const ids = { control: controlId, label: `${controlId}-label`, error: `${controlId}-error` }
  const attributes = computed(() => ({
    id: ids.control,
    'aria-labelledby': ids.label,
    ...(getError() ? { 'aria-describedby': ids.error, 'aria-invalid': true } : {}),
  }))
  provide(CONTROL_ATTRIBUTES, attributes)
  return ids
}

/** For controls: the attributes that link the control to the `FormRow` around it. Empty outside a `FormRow`. */
export function useFormRow(): ComputedRef<ControlAttributes> {
  const noAttributes = computed<ControlAttributes>(() => ({}))
  return inject(CONTROL_ATTRIBUTES, noAttributes)
}
