/*
 * Declares the same two names and paths as `live.ts`, but with other response types, so a changed
 * path concerns both.
 */
import { endpoint, endpointById } from './endpoint'
import type { LiveRecordPlayback, ReplayTranscript } from './records/live'

/** Endpoints for recordings of live lessons. */

export const getLiveRecordPlaybackUrl = endpointById<LiveRecordPlayback>(
  '/web/meeting/tencent/detailRecord/4.4.201/{id}',
)
/**
 * The path has no `{id}` to fill in, hence `endpoint` rather than `endpointById`.
 */
export const getLivePlaybackTranscription = endpoint<ReplayTranscript>(
  '/web/meeting/tencent/record/transcripts/4.4.201/details',
)
