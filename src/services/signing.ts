import { digest, serializeField } from '@/apis/signature'
import { config } from '@/config'
import { session } from '@/store/session'

/**
 * Signs the fields of an upload that a page sends without the request layer. Returns `undefined` if the user isn't
 * logged in. Unlike the request layer, this includes all fields in the signature.
 */
export function getSign<T extends Record<string, unknown>>(
  fields: T,
): (T & { token: string; sign: string }) | undefined {
  const { token } = session
  if (!token) return undefined
  const sortedValues = Object.keys(fields)
    .sort()
    .map((name) => serializeField(fields[name]))
  return { ...fields, token, sign: digest(token + sortedValues.join('') + config.salt) }
}
