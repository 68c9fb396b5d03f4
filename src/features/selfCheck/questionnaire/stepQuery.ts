import { CHECK_SOURCE } from '@/apis/records/selfCheck'
import type { Query } from '@/navigation'
import { isRecord, parseJson } from '@/utils/json'
import { MAIN_FORM_ID } from '../routes'

/**
 * How a health self-check was started. Each step passes this on to the next one, and the last page sends it to the
 * server.
 */
interface NextPageObj {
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
  nextPageObj: NextPageObj
}

export const parseStepQuery = ({ sex, id, friend, promoteId, nextPageObj }: Query): StepQuery => ({
  sex,
  id: id || MAIN_FORM_ID,
  nextPageObj: { friendId: friend, promoteId, ...parseNextPageObj(nextPageObj) },
})

/** Invalid JSON counts as an empty object. */
function parseNextPageObj(json = ''): NextPageObj {
  const parsed = parseJson(json)
  return isRecord(parsed) ? parsed : {}
}

/**
 * Creates the query of the first step. The first parameter is the query of the page on which the user selects the sex.
 */
export function createFirstStepQuery({ source, id, friend = '', promoteId = '' }: Query, sex: number) {
  const sourceOrDefault = source || CHECK_SOURCE.FORM_LIST
  const friendOrPromoter = friend ? { friend } : { promoteId: promoteId || undefined }
  return {
    sex,
    source: sourceOrDefault,
    id: id || MAIN_FORM_ID,
    ...friendOrPromoter,
    nextPageObj: { source: sourceOrDefault, friendId: friend, promoteId },
  }
}
