import { toRecord, toText } from '@/components/web/messages'

export const TRY_LATER = '请稍后重试或联系客服。'
const NO_ROOM = '暂无可进入直播'

/** Returns the message of an error. The error can also be a string, or a record with the message in `message` or `msg`. */
export function getErrorText(error: unknown): string {
  const { message, msg } = toRecord(error) ?? { message: error }
  return toText(message || msg)
}

/** Returns what the entry page shows after an error. */
export function formatLiveEntryError(error?: unknown) {
  const text = getErrorText(error)
  return { title: text.includes(NO_ROOM) ? NO_ROOM : '直播凭证生成失败', desc: text || TRY_LATER }
}

/**
 * Throws an error without a message, so that the user sees `TRY_LATER`. Use this for a failed request, because the browser's
 * own message about the failure doesn't help users.
 */
export function throwWithoutMessage(): never {
  throw new Error()
}
