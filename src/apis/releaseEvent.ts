/** Endpoints for the tickets to a product launch. */

import { endpoint } from './endpoint'
import type { ReleaseEventEntry } from './records/campaigns'

export const getReleaseEventEntry = endpoint<ReleaseEventEntry>('/vlmr/web/releaseEvent/entry', { method: 'GET' })
export const submitReleaseEventQuestionnaire = endpoint<ReleaseEventEntry>('/vlmr/web/releaseEvent/questionnaire')
export const issueReleaseEventTicket = endpoint('/vlmr/web/releaseEvent/issue')
export const remakeReleaseEventTicket = endpoint('/vlmr/web/releaseEvent/profile')
