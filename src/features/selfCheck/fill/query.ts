import type { Query } from '@/navigation'
import { isRecord, readJson } from '@/utils/json'
import { MAIN_FORM, SOURCE } from '../routes'

/** Travels from step to step: the way in, the friend whom the check is for, and whose link led here. */
type NextPageObj = Partial<Record<'source' | 'friendId' | 'promoteId', string>>

/** What every page of a fill is opened with. */
export type Fill = { sex?: string; id: string; nextPageObj: NextPageObj }

function readNextPageObj(text = ''): NextPageObj {
  const read = readJson(text)
  return isRecord(read) ? read : {}
}

export const fillOf = ({ sex, id, friend, promoteId, nextPageObj }: Query): Fill => ({
  sex,
  id: id || MAIN_FORM,
  nextPageObj: { friendId: friend, promoteId, ...readNextPageObj(nextPageObj) },
})

/** The query of the first step, made from that of the sex page. */
export function firstStepQuery({ source, id, friend = '', promoteId = '' }: Query, sex: number) {
  const way = source || SOURCE.FORM_LIST
  return {
    sex,
    source: way,
    id: id || MAIN_FORM,
    ...(friend ? { friend } : promoteId && { promoteId }),
    nextPageObj: { source: way, friendId: friend, promoteId },
  }
}
