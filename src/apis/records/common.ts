/**
 * Types that the records of many subjects share.
 *
 * Records are what the server sends. Their fields, and most of their types, have the server's names. The server may
 * omit every field that is marked as optional. Fields that contain one of the server's codes have the type `CodeOf`,
 * which names the constant with the codes.
 */

/**
 * A yes or no from the server: `true` or any number except 0 means yes. Some endpoints send booleans, others numbers.
 */
export type Flag = number | boolean | null | undefined

/** An id. Some endpoints send numbers, others strings. */
export type ItemId = number | string

/** An id, or an empty value if there is none. */
export type MaybeId = number | string | null | undefined

/**
 * A point in time, as `parseTime` reads it: in seconds or milliseconds, or a text such as `2024-03-05 08:07`. The
 * endpoints differ.
 */
export type ServerTime = number | string

/** The response to a text that the user wants to publish. */
export interface TextVerdict {
  /** Whether the server has accepted the text. */
  state?: Flag
  /** The forbidden words that the server found in the text. */
  sensitiveWord?: string[]
}
