/** Somebody who is bound to the member as their promoter. */
export interface Fan {
  id: number
  userId: number
  headimgurl?: string
  nickname?: string
  telephone?: string
  /** 1: the fan lets the promoter see the phone. */
  otherCanSeetelephone?: number
  /** When the fan was bound. */
  registerTimeSecond?: number
}

export interface FansPage {
  fansList?: Fan[]
  hasTelPermission?: boolean
}
