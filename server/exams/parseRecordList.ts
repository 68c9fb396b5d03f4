import { throwRejection } from '../core/endpoints'

/**
 * Parses a request field that contains a JSON array of objects. Rejects the request if the field contains anything
 * else. The fields of the objects aren't checked.
 */
export const parseRecordList = <T extends object>(json: string | undefined): T[] => assertRecordList<T>(parseJson(json))

/**
 * Returns the value if it is an array of objects, and rejects the request if it isn't. For values that are part of a
 * field which is already parsed.
 */
export function assertRecordList<T extends object>(value: unknown): T[] {
  const isValid = Array.isArray(value) && value.every((item) => item && typeof item === 'object')
  return isValid ? (value as T[]) : throwRejection('提交的内容格式有误')
}

function parseJson(json: string | undefined): unknown {
  try {
    return JSON.parse(json ?? '')
  } catch {
    return undefined
  }
}
