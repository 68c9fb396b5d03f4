import { toList } from '@/utils/lists'

/**
 * Converts rows to options for a picker. The value of an option is the index of its row, because rows can have the same
 * id.
 */
export const toIndexOptions = <T>(rows: T[] | undefined, getLabel: (row: T) => string | undefined) =>
  toList(rows).map((row, index) => ({ value: index, label: getLabel(row) ?? '' }))
