/**
 * The archives that volunteers keep about their consultees, the people whom they advise. For each conversation, a
 * volunteer answers the same questionnaire, which becomes an entry in the consultee's archive.
 */

import { defineTable } from '../core/database'
import type { PersonWithPhone } from './person'
import type { Answers } from './questionnaire'
import { createSeedArchives } from './seedArchives'

export interface Consultee extends PersonWithPhone {
  id: number
  /** The user id of the volunteer who advises the consultee. */
  volunteerId: number
}

export interface Entry {
  id: number
  consulteeId: number
  submittedAt: number
  answers: Answers
}

/** The draft of an entry. A volunteer has at most one for each consultee, and one for a new consultee. */
export interface Draft {
  id: number
  volunteerId: number
  /** Missing for a new consultee, whom `person` describes instead. */
  consulteeId?: number
  person?: PersonWithPhone
  answers: Answers
}

export interface Archives {
  /** The consultees of all volunteers, the latest first. */
  consultees: Consultee[]
  /** The entries about all consultees. Of those about one consultee, the latest comes first. */
  entries: Entry[]
  drafts: Draft[]
}

export const getArchives = defineTable(createSeedArchives)
