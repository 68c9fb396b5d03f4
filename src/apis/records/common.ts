/**
 * A yes or no from the server: `true` or any number except 0 means yes. Some endpoints send booleans, others numbers.
 */
export type Flag = number | boolean | null | undefined

/** An id. Some endpoints send numbers, others strings. */
export type ItemId = number | string

/** An id, or an empty value if there is none. */
export type MaybeId = number | string | null | undefined

/** The response to a text that the user wants to publish. */
export interface TextVerdict {
  /** Whether the server has accepted the text. */
  state?: Flag
  /** The words because of which the server has rejected the text. */
  sensitiveWord?: string[]
}
