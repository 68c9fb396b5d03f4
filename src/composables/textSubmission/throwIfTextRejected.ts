import { RequestError, requireData, RESPONSE_CODE } from '@/apis/http'
import type { TextVerdict } from '@/apis/records/common'

/** The `data` of an error whose code is `SENSITIVE_WORDS`. */
export interface SensitiveWordsData {
  words?: string[]
}

/**
 * Throws if the server has rejected a text. Use this for endpoints that don't report a rejected text as an error: the
 * response is successful, and only its data contains the verdict on the text.
 */
export function throwIfTextRejected(verdict?: TextVerdict | null) {
  const isAccepted = requireData(verdict?.state) // Throws if the response contains no verdict.
  if (isAccepted) return
  const data: SensitiveWordsData = { words: verdict?.sensitiveWord }
  throw new RequestError('该内容含有敏感词', 'rejected', { code: RESPONSE_CODE.SENSITIVE_WORDS, data })
}
