/** Endpoints for the tickets to a product launch. */

import { endpoint } from './endpoint'
import type { LaunchEventTicket } from './records/releaseEvent'

/** What the user has done so far: their answers to the questionnaire, and their ticket. */
export const getReleaseEventEntry = endpoint<LaunchEventTicket>('/vlmr/web/releaseEvent/entry', { method: 'GET' })
export const submitReleaseEventQuestionnaire = endpoint<LaunchEventTicket>('/vlmr/web/releaseEvent/questionnaire')
export const issueReleaseEventTicket = endpoint('/vlmr/web/releaseEvent/issue')
/** Changes the name and the picture on the ticket. */
export const remakeReleaseEventTicket = endpoint('/vlmr/web/releaseEvent/profile')
