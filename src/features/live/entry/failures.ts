import { recordOf, textOf } from '@/components/web/messages'

export const TRY_LATER = '请稍后重试或联系客服。'
const NO_ROOM = '暂无可进入直播'

export function errorText(error: unknown): string {
  const { message, msg } = recordOf(error) ?? { message: error }
  return textOf(message || msg)
}

export function formatLiveEntryError(error?: unknown) {
  const text = errorText(error)
  return { title: text.includes(NO_ROOM) ? NO_ROOM : '直播凭证生成失败', desc: text || TRY_LATER }
}

/** In place of a failed request's own error, whose words are the web view's and not for members. */
export function unanswered(): never {
  throw new Error()
}
