import type { Named, SymptomItem } from '@/apis/records/selfCheck'

export interface TagGroup {
  title?: string
  note?: string
  items: Named[]
}

export const symptomsToTags = (symptoms: SymptomItem[] = []): Named[] =>
  symptoms.map(({ id, itemName }) => ({ id, name: itemName }))

/**
 * Prepares selected ids for the server: in the order of the list, and each once. An earlier selection may hold ids that the
 * list no longer has, which are dropped.
 */
export function normalizeSelection(groups: TagGroup[], selectedIds: number[]): number[] {
  const listedIds = groups.flatMap(({ items }) => items.map(({ id }) => id))
  return [...new Set(listedIds)].filter((id) => selectedIds.includes(id))
}
