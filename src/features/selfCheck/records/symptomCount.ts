import { readJson } from '@/utils/json'

/** How many symptoms a record's `checkedItem` lists; unknown where it is no JSON list. */
export function symptomCount(checkedItem = ''): number | undefined {
  const items = readJson(checkedItem)
  return Array.isArray(items) ? items.length : undefined
}
