/** A flag may come as a number or a boolean; it is set when it is truthy. */
export type Flag = number | boolean | null | undefined

/** Empty where there is nothing. */
export type MaybeId = number | string | null | undefined
