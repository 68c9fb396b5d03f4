import { rejectRequest } from '../core/endpoints'

/** Parses a field that holds a list of records as JSON text. Rejects the request if it holds anything else. */
export function parseRecordList<T extends object>(json: string | undefined): T[] {
  let list: unknown
  try {
    list = JSON.parse(json ?? '')
  } catch {
    // `list` stays undefined.
  }
  const isValid = Array.isArray(list) && list.every((item) => item && typeof item === 'object')
  return isValid ? (list as T[]) : rejectRequest('提交的内容格式有误')
}
