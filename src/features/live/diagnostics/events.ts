/**
 * The events that the diagnostics record. The server knows them by these names.
 *
 * A recovery replaces a player that has failed. Events that start with `fallback_` are about any recovery, even if the
 * new player has the same source. The "target" is the position at which the old player has failed.
 */

/** When there are too many records, those of other events are removed first. */
export const IMPORTANT_EVENTS: readonly EventName[] = [
  'source_opened',
  'source_load_error',
  'network_changed',
  'player_error',
  'stalled',
  'position_reset',
  'position_rewound',
  'fallback_switch',
  'native_seek_complete',
  'fallback_confirmation_timeout',
  'fallback_progress_near_start',
  'fallback_reached_checkpoint',
  'fallback_resumed',
  'media_probe',
  'same_source_recovery',
  'same_source_resumed',
  'recovery_seek_accepted',
  'recovery_failed',
]

export type EventName =
  // The source and the network
  | 'source_opened'
  | 'source_load_error' // The URLs of the recording couldn't be loaded.
  | 'media_probe' // After a problem, the URL was tested with a request.
  | 'network_changed'
  | 'network_prompt_action' // The warning about mobile data appeared, or the user responded to it.
  // Playback
  | 'play'
  | 'pause'
  | 'ended'
  | 'playback_rate'
  | 'caption_seek' // The user tapped a paragraph of the transcript.
  | 'native_seek_complete' // The player sent a "seeked" event.
  | 'native_progress_unready' // The player reported a position before it knew the duration.
  // Problems
  | 'player_error'
  | 'waiting' // The player waits for data.
  | 'stalled' // The position hasn't changed for some seconds.
  | 'progress_after_stall'
  | 'position_reset' // The player jumped to the start.
  | 'position_rewound' // The player jumped far back, but not to the start.
  // Recoveries
  | 'same_source_recovery' // A recovery started, and the new player has the same source.
  | 'fallback_switch' // A recovery started, and the new player has the copy in the object store.
  | 'recovery_preroll' // The new player started to play without sound.
  | 'recovery_seek_accepted' // The replay considers the new player to be at the target.
  | 'fallback_first_progress'
  | 'fallback_progress_near_start' // The new player plays at the start, although the target is further on.
  | 'fallback_reached_checkpoint' // The new player has reached the target.
  | 'same_source_resumed' // The recovery was successful, with the same source.
  | 'fallback_resumed' // The recovery was successful, with the copy.
  | 'fallback_confirmation_timeout' // The recovery takes too long.
  | 'recovery_failed'
  // The page
  | 'page_shown'
  | 'page_hidden'
  | 'left_during_interruption' // The user closed the page during a recovery, or while the video made no progress.
