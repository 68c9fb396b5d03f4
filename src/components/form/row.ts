import { computed, inject, provide, useId, type ComputedRef, type InjectionKey } from 'vue'

interface Ties {
  id?: string
  'aria-labelledby'?: string
  'aria-describedby'?: string
  'aria-invalid'?: boolean
}
const ROW: InjectionKey<ComputedRef<Ties>> = Symbol('form row')

/** A row names its control and says what is wrong with it. Answers the ids of the three. */
export function provideRow(tip: () => string | undefined) {
  const control = useId()
  const ids = { control, label: `${control}-label`, tip: `${control}-tip` }
  const ties = computed(() => ({
    id: ids.control,
    'aria-labelledby': ids.label,
    ...(tip() ? { 'aria-describedby': ids.tip, 'aria-invalid': true } : {}),
  }))
  provide(ROW, ties)
  return ids
}

/** The attributes that tie a control to the `FormRow` around it; none outside a row. */
export const useRow = () => inject(ROW, () => computed<Ties>(() => ({})), true)
