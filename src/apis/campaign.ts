import { endpoint } from './endpoint'

/** Endpoints that count what users do for a campaign. */

export const fulfilTask = endpoint('/vlmr/web/study/fulfilTask', { ignoreToast: true })
export const countCampShare = endpoint('/vlmr/web/study/v1.0/addZarvicTrainingShareCount')
