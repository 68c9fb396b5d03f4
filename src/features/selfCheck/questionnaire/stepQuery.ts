/** Creates and parses the URL queries that the steps of a health self-check pass to each other. */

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

/** The query of a step after `parseStepQuery`. Each step passes it on to the next one. */
export type StepQuery = {
  /** See `SELF_CHECK_SEX`. */
  sex?: string
  /** The id of the form. */
  id: string
  /** The context of the check. In the URL, this is JSON. */
  nextPageObj: CheckContext
}

/**
 * Parses the query of a step. If the user has opened the step by a link, there may be no `nextPageObj`. Then its values
 * are in the query itself.
 */
export function parseStepQuery(query: Query): StepQuery {
  const contextOfLink = { source: query.source, friendId: query.friend, promoteId: query.promoteId }
  return {
    sex: query.sex,
    id: query.id || MAIN_FORM_ID,
    nextPageObj: { ...contextOfLink, ...parseCheckContext(query.nextPageObj) },
  }
}

/** Invalid JSON counts as an empty object. */
function parseCheckContext(json = ''): CheckContext {
  const parsed = parseJson(json)
  return isRecord(parsed) ? parsed : {}
}

/**
 * Creates the query of the first step. `query` is that of the page on which the user selects the sex.
 *
 * All steps read the context from `nextPageObj`. Only the request for the first step's tags uses the `promoteId` in the
 * query itself, which is missing for a check about a friend. The promoter in `nextPageObj` is sent with the result, even
 * for a friend.
 */
export function createFirstStepQuery(query: Query, sex: number) {
  const { friend = '', promoteId = '' } = query
  const source = query.source || CHECK_SOURCE.FORM_LIST
  return {
    sex,
    source,
    id: query.id || MAIN_FORM_ID,
    friend: friend || undefined,
    promoteId: friend ? undefined : promoteId || undefined,
    nextPageObj: { source, friendId: friend, promoteId },
  }
}
