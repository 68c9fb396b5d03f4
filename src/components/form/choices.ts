import type { Choice } from '@/components/tabs/choice'

/** The options of a control. An option that is only a string or a number is its own label. */
export type Options<T> = ReadonlyArray<T | Choice<T>>

/** Returns all options as `{ value, label }`. */
export const normalizeOptions = <T extends string | number>(options: Options<T>): Array<Choice<T>> =>
  options.map((option) => (typeof option === 'object' ? option : { value: option, label: String(option) }))

/** All whole numbers from `first` to `last`, both included. */
export const createNumberRange = (first: number, last: number) =>
  Array.from({ length: last - first + 1 }, (_, index) => first + index)

/** Form controls hold the Chinese word, since each endpoint of the server has its own codes for the sexes. */
export const SEXES = ['男', '女'] as const
export type Sex = (typeof SEXES)[number]
