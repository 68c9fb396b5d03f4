/** Loads the ratings that the user has given. `saved` is missing if the user hasn't given one yet. */

import { RequestError, requireData } from '@/apis/http'
import { TICKET_ERROR, type Rating } from '@/apis/records/tickets'
import { getAssistantScore, getTicketScore } from '@/apis/tickets'

export interface LoadedRating {
  /** Whether the user has attended anything that they could rate. */
  canRate: boolean
  saved?: Rating
}

export async function loadAssistantRating(): Promise<LoadedRating> {
  try {
    // The server reports a missing rating as an error, which the user shouldn't see.
    const response = await getAssistantScore({}, { ignoreToast: true })
    return { canRate: true, saved: requireData(response) }
  } catch (error) {
    const isNotRated = error instanceof RequestError && error.code === TICKET_ERROR.NOT_RATED
    if (isNotRated) return { canRate: true }
    throw error
  }
}

export async function loadClassRating(): Promise<LoadedRating> {
  const { permission, ticketScorePojo: saved } = requireData(await getTicketScore())
  return { canRate: Boolean(permission), saved }
}
