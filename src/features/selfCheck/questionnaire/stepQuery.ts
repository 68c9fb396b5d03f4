/** The queries with which the pages of a health self-check open each other. */

import { CHECK_SOURCE } from '@/apis/records/selfCheck'
import type { Query } from '@/navigation'
import { isRecord, parseJson } from '@/utils/json'
import { MAIN_FORM_ID } from '../routes'

/** How a health self-check was started, and for whom. The last page sends this to the server. */
interface CheckContext {
  /** How the user has come to the check: see `CHECK_SOURCE`. */
  source?: string
  /** The friend whom the check is about. Missing or empty if users check themselves. */
  friendId?: string
  /** The user whose link has led to the check. */
  promoteId?: string
}

/** The query of every step. */
export type StepQuery = {
  /** See `SELF_CHECK_SEX`. */
  sex?: string
  /** The id of the form. */
  id: string
  /** Each step passes this on to the next one, as JSON. */
  nextPageObj: CheckContext
}

/**
 * Parses the query of a step. If the user has opened the step by a link, there may be no `nextPageObj`. Then its values
 * are in the query itself.
 */
export const parseStepQuery = ({ sex, id, source, friend, promoteId, nextPageObj }: Query): StepQuery => ({
  sex,
  id: id || MAIN_FORM_ID,
  nextPageObj: { source, friendId: friend, promoteId, ...parseCheckContext(nextPageObj) },
})

/** Invalid JSON counts as an empty object. */
function parseCheckContext(json = ''): CheckContext {
  const parsed = parseJson(json)
  return isRecord(parsed) ? parsed : {}
}

/**
 * Creates the query of the first step. `query` is that of the page on which the user selects the sex.
 *
 * The first step has the context twice: in `nextPageObj` like all steps, and in the query itself, where a check about a
 * friend has no promoter.
 */
export function createFirstStepQuery(query: Query, sex: number) {
  const { friend = '', promoteId = '' } = query
  const source = query.source || CHECK_SOURCE.FORM_LIST
  const hasOwnPromoter = promoteId !== '' && friend === ''
  return {
    sex,
    source,
    id: query.id || MAIN_FORM_ID,
    friend: friend || undefined,
    promoteId: hasOwnPromoter ? promoteId : undefined,
    nextPageObj: { source, friendId: friend, promoteId },
  }
}
