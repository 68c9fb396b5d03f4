/** Rows as a picker's options, each going by its place: their own ids needn't be unique. */
export const byPlace = <T>(rows: T[] | undefined, label: (row: T) => string | undefined) =>
  (rows ?? []).map((row, value) => ({ value, label: label(row) ?? '' }))
