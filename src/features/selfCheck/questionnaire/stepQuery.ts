/** Creates and parses the URL queries that the pages of a health self-check pass to each other. */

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

/** The parsed query of a step. */
export interface StepQuery {
  /** See `SELF_CHECK_SEX`. */
  sex?: string
  /** The id of the form. */
  id: string
  /** Only the first step has this: see `createFirstStepQuery`. All others find the promoter in `context`. */
  promoteId?: string
  /** In the URL, this is the JSON in `nextPageObj`. */
  context: CheckContext
}

/**
 * Parses the query of a step. Values that are missing in `nextPageObj` are taken from the query itself, as in a link to
 * a single step.
 */
export function parseStepQuery(query: Query): StepQuery {
  const contextFromQuery = { source: query.source, friendId: query.friend, promoteId: query.promoteId }
  return {
    sex: query.sex,
    id: query.id || MAIN_FORM_ID,
    promoteId: query.promoteId,
    context: { ...contextFromQuery, ...parseCheckContext(query.nextPageObj) },
  }
}

/** Parses `nextPageObj`. Invalid JSON counts as an empty object. */
function parseCheckContext(json = ''): CheckContext {
  const parsed = parseJson(json)
  return isRecord(parsed) ? parsed : {}
}

/** Creates the query of the first step. `query` is that of the page on which the user selects the sex. */
export function createFirstStepQuery(query: Query, sex: number) {
  const { friend: friendId = '', promoteId = '' } = query
  const source = query.source || CHECK_SOURCE.FORM_LIST
  const isAboutFriend = friendId !== ''
  return {
    sex,
    source,
    id: query.id || MAIN_FORM_ID,
    friend: isAboutFriend ? friendId : undefined,
    // Sent with the request for the first step's tags, but not if the check is about a friend.
    promoteId: isAboutFriend || !promoteId ? undefined : promoteId,
    // Here, the promoter is included in any case, because the last page sends it with every check.
    nextPageObj: { source, friendId, promoteId },
  }
}

/** Creates the query of the step that follows the step with this query. */
export const createNextStepQuery = ({ sex, id, context }: StepQuery) => ({ sex, id, nextPageObj: context })
