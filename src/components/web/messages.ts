import { isRecord } from '@/utils/json'

/**
 * A message from a web page (see docs/web-pages.md). The page belongs to another site, so check each field before using
 * it.
 */
export type WebMessage = Record<string, unknown>

export const toRecord = (value: unknown): WebMessage | undefined => (isRecord(value) ? value : undefined)

/** Converts a string or number to a string, and anything else to an empty one. */
export const toText = (value: unknown): string =>
  typeof value === 'string' || typeof value === 'number' ? String(value) : ''

/**
 * Creates a handler for messages of the form `{ callback, params }`. It calls the operation with the name in
 * `callback`, and ignores messages that name no operation.
 */
export function createMessageHandler(operations: Record<string, (params: WebMessage) => unknown>) {
  return ({ callback, params }: WebMessage) => {
    // `callback in operations` would also find built-in methods, such as `toString`.
    const isKnown = typeof callback === 'string' && Object.keys(operations).includes(callback)
    if (isKnown) operations[callback](toRecord(params) ?? {})
  }
}

/** Converts the title, text and picture with which a web page wants to be shared to a subject for `useShare`. */
export const toShareSubject = (data: WebMessage) => ({
  path: toText(data.sharePath),
  title: toText(data.shareTitle),
  content: toText(data.shareContent),
  logo: toText(data.shareLogo),
})
