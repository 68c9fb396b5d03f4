/** The roles that a student can have in a class. Most students have none: their `roleId` is `NO_ROLE`. */

export const NO_ROLE = 0
export const ROLE = { MONITOR: 1, STUDY: 2, ARTS: 3, GROUP_LEADER: 4, COACH: 5 } as const

export const ROLE_NAMES: Record<number, string> = {
  [ROLE.MONITOR]: '班长',
  [ROLE.STUDY]: '学习委员',
  [ROLE.ARTS]: '文艺委员',
  [ROLE.GROUP_LEADER]: '组长',
  [ROLE.COACH]: '教练',
}

/** Whether a student is a coach. Coaches are stored as students, but most lists of students leave them out. */
export const isCoach = ({ roleId }: { roleId: number }) => roleId === ROLE.COACH
