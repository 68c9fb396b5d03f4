import { parseJson } from '@/utils/json'

/** Counts the symptoms in a record's `checkedItem`, or returns `undefined` if that isn't a JSON list. */
export function countSymptoms(checkedItem = ''): number | undefined {
  const symptoms = parseJson(checkedItem)
  return Array.isArray(symptoms) ? symptoms.length : undefined
}
