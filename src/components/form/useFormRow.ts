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
 * Provides the attributes that link a control to its `FormRow`, and returns the ids for the control, the label and the
 * error. Only `FormRow` calls this.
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

/** Returns the attributes that link a control to the `FormRow` around it. They are empty outside a `FormRow`. */
export function useFormRow(): ComputedRef<ControlAttributes> {
  const noAttributes = computed<ControlAttributes>(() => ({}))
  return inject(CONTROL_ATTRIBUTES, noAttributes)
}
