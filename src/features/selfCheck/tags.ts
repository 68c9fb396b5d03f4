import type { NamedItem, SymptomItem } from '@/apis/records/selfCheck'
import { toList } from '@/utils/lists'

/** A group of tags: the symptoms, habits or diseases that the user can select in a health self-check. */
export interface TagGroup {
  title?: string
  note?: string
  items: NamedItem[]
}

/** Converts symptoms to tags. They have an `itemName`, while habits and diseases have a `name`. */
export const symptomsToTags = (symptoms?: SymptomItem[]): NamedItem[] =>
  toList(symptoms).map(({ id, itemName }) => ({ id, name: itemName }))

/**
 * Returns the selected ids in the order of the list, each of them once. Leaves out ids that aren't in the list: a draft
 * may contain tags that the server has removed since.
 */
export function normalizeSelection(groups: TagGroup[], selectedIds: number[]): number[] {
  const listedIds = groups.flatMap(({ items }) => items.map(({ id }) => id))
  return [...new Set(listedIds)].filter((id) => selectedIds.includes(id))
}
