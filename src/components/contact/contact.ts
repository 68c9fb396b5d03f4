import type { Flag } from '@/apis/records/common'

/** Somebody whom the user can ask for help. The names of the fields are the server's. */
export interface Contact {
  headImg: string
  name: string
  tel: string
  qrCodeUrl?: string
  /** True or 1 if this teaching assistant is assigned to the user permanently. */
  lockStatus?: Flag
}

/** The teaching assistant who looks after the user, or the person who has invited the user to the app. */
export type ContactRole = 'assistant' | 'referrer'
export const ROLE_NAMES: Record<ContactRole, string> = { assistant: '助教', referrer: '推荐人' }
