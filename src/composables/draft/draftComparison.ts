import { isSameText, keepLettersAndDigits } from '@/utils/text'

/**
 * Compares the drafts of one form, which are strings or objects. `createBlank` returns the draft of an empty form. The
 * fields in `unstoredFields` don't count, because the phone doesn't store them.
 */
export function createDraftComparison<T>(createBlank: () => T, unstoredFields: string[]) {
  /** Converts a draft to JSON, in which the unstored fields are empty. */
  const serializeStoredFields = (draft: unknown) =>
    JSON.stringify(draft, (name, field: unknown) => (unstoredFields.includes(name) ? '' : field))

  const trimText = (draft: T) => (typeof draft === 'string' ? draft.trim() : draft)
  const isSame = (a: T, b: T) => serializeStoredFields(trimText(a)) === serializeStoredFields(trimText(b))
  const isBlank = (draft: T) => isSame(draft, createBlank())

  /** Whether two drafts are the same apart from emoji and punctuation in texts, which the server may have changed. */
  function isSameExceptPunctuation(a: T, b: T): boolean {
    if (isSame(a, b)) return true
    return typeof a === 'string' && keepLettersAndDigits(a) !== '' && isSameText(a, String(b))
  }

  return { serializeStoredFields, isSame, isBlank, isSameExceptPunctuation }
}
