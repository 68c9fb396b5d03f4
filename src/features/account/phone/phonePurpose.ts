import type { Query } from '@/navigation'

/**
 * What the user enters a phone number for: to log in, to bind a number to the account, or to change the bound number.
 */
export type PhonePurpose = 'login' | 'bind' | 'change'

/** The queries with which the pages for a phone number are opened. Without a query, the user logs in. */
export const BIND_PHONE_QUERY = { state: 'bind', code: 1 }
export const CHANGE_PHONE_QUERY = { state: 'bind', code: 0 }

export function getPhonePurpose({ state, code }: Query): PhonePurpose {
  if (state !== 'bind') return 'login'
  return code === '0' ? 'change' : 'bind'
}
