import { useDraft } from '@/habits'
import { ALL_EXTRAS } from './form'

/** Schools and jobs wait on the phone until the registration is paid; names, numbers and photos may not. */
export const useExtras = (certExamId: string) =>
  useDraft(
    () => `examForm:${certExamId}`,
    (): Record<string, string> => Object.fromEntries(ALL_EXTRAS.map(({ field }) => [field, ''])),
  )
