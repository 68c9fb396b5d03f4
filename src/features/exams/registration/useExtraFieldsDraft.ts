import { useDraft } from '@/composables'
import { EXTRA_FIELDS } from './formRules'

/** Keeps the extra fields on the phone until the registration is paid. Names, identity numbers and photos must not be stored. */
export const useExtraFieldsDraft = (certExamId: string) =>
  useDraft(
    () => `examForm:${certExamId}`,
    (): Record<string, string> => Object.fromEntries(EXTRA_FIELDS.map(({ field }) => [field, ''])),
  )
