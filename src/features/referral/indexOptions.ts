/** Turns rows into options for a picker. The value of an option is the row's index, because the ids of the rows may not be unique. */
export const toIndexOptions = <T>(rows: T[] | undefined, getLabel: (row: T) => string | undefined) =>
  (rows ?? []).map((row, index) => ({ value: index, label: getLabel(row) ?? '' }))
