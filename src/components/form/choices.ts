import type { Choice } from '@/components/tabs/choice'

/** A plain text or number stands for itself. */
export type Options<T> = ReadonlyArray<T | Choice<T>>

export const choicesOf = <T extends string | number>(options: Options<T>): Array<Choice<T>> =>
  options.map((option) => (typeof option === 'object' ? option : { value: option, label: String(option) }))

/** The whole numbers between two, both included. */
export const numbersBetween = (first: number, last: number) =>
  Array.from({ length: last - first + 1 }, (_, step) => first + step)

/** The server numbers the sexes differently from form to form, so the controls hold the word. */
export const SEXES = ['男', '女'] as const
export type Sex = (typeof SEXES)[number]
