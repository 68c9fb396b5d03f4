/** A flag may come as a number or a boolean; it is set when it is truthy. */
export type Flag = number | boolean | null | undefined

/** Empty where there is nothing. */
export type MaybeId = number | string | null | undefined

/** Whether a text was taken, and the words for which it wasn't. */
export interface TextVerdict {
  state?: Flag
  sensitiveWord?: string[]
}
