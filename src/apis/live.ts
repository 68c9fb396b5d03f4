/**
 * Endpoints for live broadcasts and for the replays of live lessons. The names are the platform's: see `endpoint.ts`.
 */

import { endpoint, endpointById } from './endpoint'
import type { BroadcastAudience, BroadcastCourses, BroadcastInfo } from './records/live'
import type { MeetingRecording, MeetingTranscript } from './records/meetingRecordings'

// Broadcasts

export const getLiveInfo = endpoint<BroadcastInfo>('/vlmr/web/study/getBroadCastInfo')
/** The courses that are offered during the broadcast. */
export const getLiveCourse = endpoint<BroadcastCourses>('/vlmr/web/study/getBroadcastPromotionList')
/** The number of viewers. Also reports that the user has opened or closed the page. */
export const getViewCount = endpoint<BroadcastAudience>('/vlmr/web/study/getViewCount')

// Replays

export const getLiveRecordPlaybackUrl = endpointById<MeetingRecording>('/web/meeting/tencent/detailRecord/4.4.201/{id}')
export const getLivePlaybackTranscription = endpoint<MeetingTranscript>(
  '/web/meeting/tencent/record/transcripts/4.4.201/details',
)
/** Reports how much of a replay the user has watched. */
export const practiceLiveSaveStudyTime = endpoint('/vlmr/study/practice/live/saveStudyTime')
