/** Which options of an exam question the student has selected, and how many can be selected. */

import type { ZarvicExamQuestion } from '@/apis/records/achievements'
import type { ItemId } from '@/apis/records/common'

/** Returns how many options of a question can be selected. The server calls this number `maxLength`. */
export function getMaxSelections({ maxLength }: ZarvicExamQuestion): number {
  const isMultipleChoice = Number(maxLength) > 1
  return isMultipleChoice ? Number(maxLength) : 1
}

/**
 * Returns the selection after a tap on an option, or `undefined` if too many options would be selected. If only one can
 * be selected, the new option replaces the old one. Otherwise, a second tap on an option deselects it.
 */
export function toggleOption(selectedIds: ItemId[], optionId: ItemId, maxSelections: number): ItemId[] | undefined {
  if (maxSelections === 1) return [optionId]
  if (selectedIds.includes(optionId)) return selectedIds.filter((id) => id !== optionId)
  return selectedIds.length < maxSelections ? [...selectedIds, optionId] : undefined
}
