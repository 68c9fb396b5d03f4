/** An answer keeps the word that it was asked for: the box may have gone on. */
export interface Found<T> {
  word: string
  total?: number
  rows: T[]
}
