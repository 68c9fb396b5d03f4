/**
 * Chooses the URL of a recording. A recording has a URL at the meeting service, which is played first. Most recordings
 * also have a copy in the object store (OSS), which is played if the first URL fails.
 */

import { PLAYBACK_SOURCE, type MeetingRecording } from '@/apis/records/meetingRecordings'
import type { ReplayState } from './state'

type PlaybackUrls = Pick<ReplayState, 'playbackUrl' | 'ossUrl'>

/** Returns the URL that is played first, or `undefined` if the recording has none. */
export const resolveInitialPlaybackUrl = ({ tencentUrl, ossUrl }: MeetingRecording): string | undefined =>
  tencentUrl?.trim() || ossUrl?.trim() || undefined

export function isPlayingOssCopy({ playbackUrl, ossUrl }: PlaybackUrls): boolean {
  const hasOssCopy = ossUrl.trim() !== ''
  return hasOssCopy && playbackUrl.trim() === ossUrl.trim()
}

/** Returns the URL of the copy, or `undefined` if there is no copy or it is already playing. */
export function getUnusedOssUrl(urls: PlaybackUrls): string | undefined {
  if (isPlayingOssCopy(urls)) return undefined
  return urls.ossUrl.trim() || undefined
}

/** Returns the server's code for the URL that is playing. */
export const resolveReplayPlayType = (urls: PlaybackUrls) =>
  isPlayingOssCopy(urls) ? PLAYBACK_SOURCE.OBJECT_STORE : PLAYBACK_SOURCE.MEETING_SERVICE

// The platform's name for this function.
export { getUnusedOssUrl as resolveFallbackPlaybackUrl }
