import { shallowRef, watch } from 'vue'
import type { SignUpForm } from './useSignUpForm'

/**
 * Returns whether the form shows its general advice about identity numbers. When an error appears at such a number, the
 * advice is hidden. The page shows it again after the next input.
 */
export function useIdentityAdvice({ member, child }: SignUpForm) {
  const isAdviceVisible = shallowRef(true)
  watch([() => member.fields.identity.error, () => child.person.fields.identity.error], (errors, oldErrors) => {
    const hasNewError = errors.some((error, index) => error && error !== oldErrors[index])
    if (hasNewError) isAdviceVisible.value = false
  })
  return isAdviceVisible
}
