import { useDraft } from '@/composables'
import { ALL_EXTRA_FIELDS } from './extraFields'

/**
 * Keeps the extra fields of the registration form on the phone until the registration is paid. The rest of the form
 * isn't kept, because names, identity numbers and photos must not be stored.
 */
export const useExtraFieldsDraft = (certExamId: string) =>
  useDraft(
    () => `examForm:${certExamId}`,
    (): Record<string, string> => Object.fromEntries(ALL_EXTRA_FIELDS.map(({ key }) => [key, ''])),
  )
