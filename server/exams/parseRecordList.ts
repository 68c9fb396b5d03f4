import { rejectRequest } from '../core/endpoints'

/**
 * Parses a request field that contains a JSON array of objects. Rejects the request if the field contains anything
 * else. The fields of the objects aren't checked.
 */
export function parseRecordList<T extends object>(json: string | undefined): T[] {
  const list = parseJson(json)
  const isValid = Array.isArray(list) && list.every((item) => item && typeof item === 'object')
  return isValid ? (list as T[]) : rejectRequest('提交的内容格式有误')
}

function parseJson(json: string | undefined): unknown {
  try {
    return JSON.parse(json ?? '')
  } catch {
    return undefined
  }
}
