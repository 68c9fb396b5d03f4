import type { PagePath } from './pageTable'

/**
 * The type of a path that a caller passes to a function such as `push`. A path literal that isn't in the page table is
 * a type error. A path that is computed at run time may be any string, so pass the query as an object instead of
 * putting it into the path with a template.
 */
export type CheckedPath<P extends string> = P &
  (IsComputed<P> extends true ? string : WithoutQuery<P> extends PagePath ? string : never)

/**
 * `true` for `string` and for templates with a variable part, `false` for a path literal. `Record<'a', 1>` has a
 * required property `a`, so an empty object doesn't fit it. `Record<string, 1>` has no required property.
 */
type IsComputed<P extends string> = Record<never, never> extends Record<P, 1> ? true : false

/** Removes leading slashes and the query from a path literal. */
type WithoutQuery<P extends string> = P extends `/${infer Rest}`
  ? WithoutQuery<Rest>
  : P extends `${infer Path}?${string}`
    ? Path
    : P
