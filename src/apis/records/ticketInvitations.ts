/** Invitations to buy a ticket to a practical class. `tickets.ts` explains the terms. Field names are the server's. */

import type { CodeOf } from '@/utils/codes'
import type { ACTIVITY_TYPE } from './tickets'

/**
 * `type` of an invitation: what the invited person can buy. `DEPOSIT` and `PRESALE` are also the `presellType` of a
 * sign-up.
 */
export const INVITATION_TYPE = { DEPOSIT: 1, PRESALE: 2, ACTIVITY: 3 } as const

/** A class to which the user can invite others. */
export interface InvitableClass {
  typeId: number
  typeName: string
  strategyId: number
  activityType?: CodeOf<typeof ACTIVITY_TYPE>
}

/** What the user can invite others to: an activity of the class, or its presale. */
export interface InvitationTarget {
  /** Missing for a presale. */
  activityId?: number
  /** The name of the activity or the presale. */
  activityName: string
  type: CodeOf<typeof INVITATION_TYPE>
}

export interface InviteTypeList {
  typeList?: InvitableClass[]
}

export interface InviteContentList {
  contentList?: InvitationTarget[]
}

export interface InvitePoster {
  backgroundImg?: string
  headImg?: string
  name?: string
  qrCode?: string
}

// The platform's names for these types.
export type { InvitationTarget as InviteActivityContent, InvitableClass as InviteActivityType }
