import { endpoint } from './endpoint'

export const getReleaseEventEntry = endpoint('/vlmr/web/releaseEvent/entry', { method: 'GET' })
export const submitReleaseEventQuestionnaire = endpoint('/vlmr/web/releaseEvent/questionnaire')
export const issueReleaseEventTicket = endpoint('/vlmr/web/releaseEvent/issue')
export const remakeReleaseEventTicket = endpoint('/vlmr/web/releaseEvent/profile')
