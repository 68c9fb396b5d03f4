import { toRecord, toText } from '@/components/web/messages'

/** The reply to a request of a live room. The message is for the user. */
export type Reply = { ok: true; result?: object } | { ok: false; message: string }

/** An error with a message for the user. */
export class LiveRequestError extends Error {}

export function toErrorReply(error: unknown, defaultMessage: string): Reply {
  if (error instanceof LiveRequestError) return { ok: false, message: error.message }
  // The phone's own functions have their message in `errMsg`.
  return { ok: false, message: toText(toRecord(error)?.errMsg) || defaultMessage }
}

export const toTrimmedText = (value: unknown) => toText(value).trim()
