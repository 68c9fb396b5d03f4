/** Recorded class meetings and their transcripts. Field names are the server's. */

/** Where a recorded meeting can be played. The app plays the copy if the first URL is missing or fails. */
export interface MeetingRecording {
  /** The URL at the meeting service. */
  tencentUrl?: string
  /** The URL of a copy in the object store (OSS). */
  ossUrl?: string
}

/** Which URL the user has played: `tencentUrl` or `ossUrl`. The app reports this to the server. */
export const PLAYBACK_SOURCE = { MEETING_SERVICE: 1, OBJECT_STORE: 2 } as const

/** A paragraph of the transcript of a meeting. */
export interface TranscriptParagraph {
  /** In ms from the start of the recording. */
  start_time?: number
  speaker_info?: { username?: string }
  /** The text of a sentence is in the first of its `words`. */
  sentences?: Array<{ words?: Array<{ text?: string }> }>
}

export interface MeetingTranscript {
  paragraphs?: TranscriptParagraph[]
}

// The platform's names for these types.
export type {
  MeetingRecording as LiveRecordPlayback,
  TranscriptParagraph as ReplayTranscriptParagraph,
  MeetingTranscript as ReplayTranscript,
}
