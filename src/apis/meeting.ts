import { endpoint, endpointById } from './endpoint'

export const getLiveRecordPlaybackUrl = endpointById('/web/meeting/tencent/detailRecord/4.4.201/{id}')
export const getLivePlaybackTranscription = endpoint('/web/meeting/tencent/record/transcripts/4.4.201/details')
