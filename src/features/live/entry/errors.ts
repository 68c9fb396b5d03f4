import { asRecord, asText } from '@/components/web/messages'

export const TRY_LATER = '请稍后重试或联系客服。'
const NO_ROOM = '暂无可进入直播'

/** Returns the text of an error, of a record with a message, or of a plain text. */
export function getErrorText(error: unknown): string {
  const { message, msg } = asRecord(error) ?? { message: error }
  return asText(message || msg)
}

/** What the entry page shows after an error. */
export function formatLiveEntryError(error?: unknown) {
  const text = getErrorText(error)
  return { title: text.includes(NO_ROOM) ? NO_ROOM : '直播凭证生成失败', desc: text || TRY_LATER }
}

/**
 * Throws an error without a message, so that the user sees `TRY_LATER`. Use this when there is no usable response: the
 * browser's own message about a failed request doesn't help users.
 */
export function throwWithoutMessage(): never {
  throw new Error()
}
