import { digest, textOf } from '@/apis/signature'
import { config } from '@/config'
import { session } from '@/store/session'

/** Signs the fields of an upload that a page sends by itself; nothing without a login. Unlike in other calls, every field counts. */
export function getSign<T extends Record<string, unknown>>(
  fields: T,
): (T & { token: string; sign: string }) | undefined {
  const { token } = session
  if (!token) return undefined
  const values = Object.keys(fields)
    .sort()
    .map((name) => textOf(fields[name]))
  return { ...fields, token, sign: digest(token + values.join('') + config.salt) }
}
