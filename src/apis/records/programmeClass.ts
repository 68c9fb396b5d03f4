/**
 * A class in the class programme (see `programme.ts`), and which of its students have completed an assignment. Field
 * names are the server's.
 */

import type { ItemId } from './common'

/** Many classes and groups have a number instead of a name. */
export type NameOrNumber = string | number | null

/** A class with its students, and what the current user may do there. */
export interface ZarvicClassResponse {
  activityId: number
  /** The `studentId` of the current user in this period. */
  myStudentId: number
  classId: number
  periodName?: string
  className?: NameOrNumber
  groupCount?: number
  /** Whether the student can appoint class officers (班干部), who are students with a role such as the monitor. */
  canManagePersonnel?: boolean
  /** The user id of the class teacher. The page that manages the class officers needs it. */
  managementUserId?: number
  canViewHandbook?: boolean
  canViewCompletion?: boolean
  members: Array<{
    id: number
    name?: string
    avatarUrl?: string
    roleId?: ItemId
    roleName?: string
    groupName?: NameOrNumber
  }>
}

/** Which students the page lists. */
export type AssignmentFilter = 'INCOMPLETE' | 'COMPLETED'

/** Why there is no assignment to show. */
type CompletionEmptyReason = 'NO_DAY' | 'NO_ASSIGNMENT' | 'NOT_OPEN'

/** A day, an assignment or a group by which the list can be filtered. */
export interface ZarvicCompletionOption {
  id: number
  label: string
  /** Whether the user can select the option. */
  available: boolean
}

/** One page of the students who have completed an assignment, or of those who haven't. */
export interface ZarvicCompletionResponse {
  activityId: number
  classId: number
  status: AssignmentFilter
  page: number
  pageSize: number
  groupNo?: number
  dayId?: number
  contentId?: number
  periodName?: string
  className?: NameOrNumber
  updatedAt: string
  days: ZarvicCompletionOption[]
  assignments: ZarvicCompletionOption[]
  groups: ZarvicCompletionOption[]
  emptyReason?: CompletionEmptyReason
  /** The number of students in the class, or in the selected group. */
  total?: number
  completed?: number
  incomplete?: number
  /** In percent. */
  completionRate?: number
  members: Array<{ id: number; name: string; avatarUrl?: string; groupNo: number; groupName?: string }>
}

// The platform's name for this type.
export type { AssignmentFilter as CompletionStatusFilter }
