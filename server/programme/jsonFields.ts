import { rejectWithZarvicCode } from './access'

/** Parses a field that contains JSON. Rejects the call if the JSON is invalid. */
export function parseJsonField(json: string): unknown {
  try {
    return JSON.parse(json)
  } catch {
    return rejectWithZarvicCode('ZV_REQUEST_INVALID')
  }
}
