import { toRecord, toText } from '@/components/web/messages'

/** Shown if the reason for an error is unknown, or of no use to the user. */
export const TRY_LATER = '请稍后重试或联系客服。'
const NO_ROOM = '暂无可进入直播'

/**
 * Returns the message of an error. The error can also be a string, or an object with the message in `message` or `msg`.
 */
export function getErrorText(error: unknown): string {
  const { message, msg } = toRecord(error) ?? { message: error }
  return toText(message || msg)
}

/** Returns the title and the description that the entry page shows after an error. */
export function formatLiveEntryError(error?: unknown) {
  const text = getErrorText(error)
  const title = text.includes(NO_ROOM) ? NO_ROOM : '直播凭证生成失败'
  return { title, desc: text || TRY_LATER }
}

/**
 * Throws an error for which the user sees `TRY_LATER`. Use this if a request has failed, because the browser's own
 * message about the failure doesn't help users.
 */
export function throwTryLaterError(): never {
  const noMessage = ''
  throw new Error(noMessage)
}
