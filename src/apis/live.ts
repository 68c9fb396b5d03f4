/** Endpoints for live broadcasts and their recordings. */

import { endpoint, endpointById } from './endpoint'
import type {
  BroadcastAudience,
  BroadcastCourses,
  BroadcastInfo,
  LiveRecordPlayback,
  ReplayTranscript,
} from './records/live'

export const getViewCount = endpoint<BroadcastAudience>('/vlmr/web/study/getViewCount')
export const getLiveInfo = endpoint<BroadcastInfo>('/vlmr/web/study/getBroadCastInfo')
export const getLiveCourse = endpoint<BroadcastCourses>('/vlmr/web/study/getBroadcastPromotionList')

export const getLiveRecordPlaybackUrl = endpointById<LiveRecordPlayback>(
  '/web/meeting/tencent/detailRecord/4.4.201/{id}',
)
export const getLivePlaybackTranscription = endpoint<ReplayTranscript>(
  '/web/meeting/tencent/record/transcripts/4.4.201/details',
)
export const practiceLiveSaveStudyTime = endpoint('/vlmr/study/practice/live/saveStudyTime')
