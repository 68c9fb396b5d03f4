import { isRecord } from '@/utils/json'

/** What a web page posts to the app (docs/web-pages.md). It comes from outside, so nothing in it is taken on trust. */
export type WebMessage = Record<string, unknown>

export const recordOf = (value: unknown): WebMessage | undefined => (isRecord(value) ? value : undefined)

/** A field as text; empty unless it is a text or a number. */
export const textOf = (value: unknown): string =>
  typeof value === 'string' || typeof value === 'number' ? String(value) : ''

/** Makes a handler for messages of the form `{ callback, params }`; one that names no operation of the table is ignored. */
export const operations =
  (table: Record<string, (params: WebMessage) => unknown>) =>
  ({ callback, params }: WebMessage) => {
    if (typeof callback === 'string' && Object.keys(table).includes(callback)) table[callback](recordOf(params) ?? {})
  }

/** The words and the path that a web page wants to be shared with, as `useShare` takes them. */
export const shareSubjectOf = (data: WebMessage) => ({
  path: textOf(data.sharePath),
  title: textOf(data.shareTitle),
  content: textOf(data.shareContent),
  logo: textOf(data.shareLogo),
})
