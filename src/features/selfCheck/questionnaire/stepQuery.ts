import type { Query } from '@/navigation'
import { isRecord, parseJson } from '@/utils/json'
import { MAIN_FORM_ID, SOURCE } from '../routes'

/** Passed on from step to step: how the user has come here, the friend whom the check is for, and whose link led here. */
type NextPageObj = Partial<Record<'source' | 'friendId' | 'promoteId', string>>

/** The query of every step. */
export type StepQuery = {
  sex?: string
  /** The form. */
  id: string
  nextPageObj: NextPageObj
}

export const parseStepQuery = ({ sex, id, friend, promoteId, nextPageObj }: Query): StepQuery => ({
  sex,
  id: id || MAIN_FORM_ID,
  nextPageObj: { friendId: friend, promoteId, ...parseNextPageObj(nextPageObj) },
})

function parseNextPageObj(json = ''): NextPageObj {
  const parsed = parseJson(json)
  return isRecord(parsed) ? parsed : {}
}

/** Makes the query of the first step from that of the page where the user selects the sex. */
export function createFirstStepQuery({ source, id, friend = '', promoteId = '' }: Query, sex: number) {
  const sourceOrDefault = source || SOURCE.FORM_LIST
  const friendOrPromoter = friend ? { friend } : { promoteId: promoteId || undefined }
  return {
    sex,
    source: sourceOrDefault,
    id: id || MAIN_FORM_ID,
    ...friendOrPromoter,
    nextPageObj: { source: sourceOrDefault, friendId: friend, promoteId },
  }
}
