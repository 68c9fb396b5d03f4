import type { Named, SymptomItem } from '@/apis/records/selfCheck'

export interface TagGroup {
  title?: string
  note?: string
  items: Named[]
}

export const symptomTags = (items: SymptomItem[] = []): Named[] =>
  items.map(({ id, itemName }) => ({ id, name: itemName }))

/** The chosen ids in the order of the list, each once; what the list no longer holds is dropped. */
export const inListOrder = (groups: TagGroup[], chosen: number[]) =>
  [...new Set(groups.flatMap(({ items }) => items.map(({ id }) => id)))].filter((id) => chosen.includes(id))
