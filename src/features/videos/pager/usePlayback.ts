import { onScopeDispose, ref, watch, type Ref } from 'vue'
import { addPlayCounts } from '@/apis/reports'
import { useVideoSource } from '@/components/video/useVideoSource'
import { runWhilePageVisible } from '@/composables'
import { usePage } from '@/navigation'
import { upStudentTime } from '@/services/studyTime'
import { isAvailable, type Video, type VideoList } from '../video'

/** A video only starts after the animation of the swipe. */
const START_DELAY_AFTER_SWIPE_MS = 300
const FIRST_START_DELAY_MS = 500
/** Another play of the same video isn't counted before this time is over. */
const MIN_PLAY_COUNT_INTERVAL_MS = 1500

/**
 * Plays the pager's current video in a loop, and reports each round to the server. The same `<video>` plays all videos. Attach
 * the `listeners` to it.
 */
export function usePlayback(
  videoElement: Readonly<Ref<HTMLVideoElement | null>>,
  getVideo: () => Video | undefined,
  refreshUrls: VideoList['refreshUrls'],
) {
  const { view } = usePage()
  /** The user has paused the video, or the browser doesn't play it before a tap. */
  const isPaused = ref(false)
  /** The current video has played on from its first picture. */
  let hasProgressed = false
  /** The current round has started. A round ends when the video ends. */
  let hasRoundStarted = false
  let nextPlayCountAt = 0
  let startTimer: ReturnType<typeof setTimeout> | undefined

  const source = useVideoSource(
    videoElement,
    () => ({ streamUrl: getVideo()?.m3u8Url, fileUrl: getVideo()?.origUrl }),
    {
      refreshUrls: () => refreshUrls(getVideo()!),
      onPlayBlocked() {
        isPaused.value = true
      },
    },
  )

  function play() {
    clearTimeout(startTimer)
    isPaused.value = false
    if (view.isVisible && isAvailable(getVideo())) source.play()
  }

  function togglePlay() {
    if (isPaused.value || source.hasFailed.value) {
      play()
      return
    }
    // The user taps because nothing moves yet, and not to pause the video.
    if (!hasProgressed) return
    isPaused.value = true
    source.pause()
  }

  async function countPlay(videoId: number) {
    if (Date.now() < nextPlayCountAt) return
    // No other play counts while the request is running, or after it has failed.
    nextPlayCountAt = Infinity
    await addPlayCounts({ pkId: videoId, type: 'video' })
    if (getVideo()?.id === videoId) nextPlayCountAt = Date.now() + MIN_PLAY_COUNT_INTERVAL_MS
  }

  watch(
    () => getVideo()?.key,
    (_, previousKey) => {
      source.pause()
      // Two videos in the list may have the same file. The player doesn't load it again, so it has to be rewound.
      if (videoElement.value?.currentTime) videoElement.value.currentTime = 0
      isPaused.value = false
      hasProgressed = false
      hasRoundStarted = false
      nextPlayCountAt = 0
      clearTimeout(startTimer)
      const isFirstVideo = previousKey === undefined
      startTimer = setTimeout(play, isFirstVideo ? FIRST_START_DELAY_MS : START_DELAY_AFTER_SWIPE_MS)
    },
    { immediate: true },
  )
  onScopeDispose(() => clearTimeout(startTimer))
  runWhilePageVisible(() => {
    if (videoElement.value) play()
    return source.pause
  })

  const listeners = {
    playing() {
      const video = getVideo()
      if (isAvailable(video) && !hasRoundStarted) countPlay(video.id).catch(() => undefined)
      hasRoundStarted = true
    },
    timeupdate() {
      if (hasRoundStarted) hasProgressed = true
    },
    // With the attribute `loop`, the `<video>` would repeat the video without this event.
    ended() {
      const video = getVideo()
      if (isAvailable(video)) void upStudentTime(video.id, 'video')
      hasRoundStarted = false
      play()
    },
  }

  return { isPaused, hasFailed: source.hasFailed, togglePlay, listeners }
}
