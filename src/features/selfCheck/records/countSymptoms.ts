import { parseJson } from '@/utils/json'

/**
 * Counts the symptoms in the field `checkedItem` of a health self-check. Returns `undefined` if the field doesn't
 * contain a JSON list.
 */
export function countSymptoms(checkedItem = ''): number | undefined {
  const symptoms = parseJson(checkedItem)
  return Array.isArray(symptoms) ? symptoms.length : undefined
}
