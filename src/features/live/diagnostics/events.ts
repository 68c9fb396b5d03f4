/** The names of the recorded events. The server evaluates them. */

/** These events explain an error best. When there are too many records, those of other events are removed first. */
export const IMPORTANT_EVENTS = [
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
] as const

type OtherEvent =
  | 'play'
  | 'pause'
  | 'ended'
  | 'waiting'
  | 'progress_after_stall'
  | 'native_progress_unready'
  | 'caption_seek'
  | 'playback_rate'
  | 'network_prompt_action'
  | 'recovery_preroll'
  | 'fallback_first_progress'
  | 'page_shown'
  | 'page_hidden'
  | 'left_during_interruption'

export type EventName = (typeof IMPORTANT_EVENTS)[number] | OtherEvent
