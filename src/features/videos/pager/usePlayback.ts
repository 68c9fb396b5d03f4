import { onScopeDispose, ref, watch, type Ref } from 'vue'
import { addPlayCounts } from '@/apis/listening'
import { useVideoSource } from '@/components/video/useVideoSource'
import { whilePageVisible } from '@/composables'
import { usePage } from '@/navigation'
import { upStudentTime } from '@/services/studyTime'
import type { Video, VideoList } from '../video'

/** A video starts only after the swipe's animation. */
const START_DELAY_AFTER_SWIPE_MS = 300
const FIRST_START_DELAY_MS = 500
const MIN_PLAY_COUNT_INTERVAL_MS = 1500

/**
 * Plays the pager's current video in a loop, and reports each round to the server. All videos are played by the same
 * `<video>`, which needs the `listeners`.
 */
export function usePlayback(
  videoElement: Readonly<Ref<HTMLVideoElement | null>>,
  getVideo: () => Video | undefined,
  refreshUrls: VideoList['refreshUrls'],
) {
  const { view } = usePage()
  /** The user has paused the video, or the browser doesn't play it before a tap. */
  const isPaused = ref(false)
  /** The current video has shown more than its first picture. */
  let hasProgressed = false
  /** The video has started to play since it was opened or has last reached its end. */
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
    if (view.isVisible && getVideo()?.id) source.play()
  }

  function togglePlay() {
    if (isPaused.value || source.hasFailed.value) {
      play()
      return
    }
    if (!hasProgressed) return
    isPaused.value = true
    source.pause()
  }

  async function countPlay(pkId: number) {
    if (Date.now() < nextPlayCountAt) return
    nextPlayCountAt = Infinity
    await addPlayCounts({ pkId, type: 'video' })
    if (getVideo()?.id === pkId) nextPlayCountAt = Date.now() + MIN_PLAY_COUNT_INTERVAL_MS
  }

  watch(
    () => getVideo()?.key,
    (_, previousKey) => {
      source.pause()
      // Two entries may have the same video file, which then isn't loaded again.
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
  whilePageVisible(() => {
    if (videoElement.value) play()
    return source.pause
  })

  const listeners = {
    playing() {
      const videoId = getVideo()?.id
      if (videoId && !hasRoundStarted) countPlay(videoId).catch(() => undefined)
      hasRoundStarted = true
    },
    timeupdate() {
      if (hasRoundStarted) hasProgressed = true
    },
    // The attribute `loop` would repeat the video without this event.
    ended() {
      const videoId = getVideo()?.id
      if (videoId) void upStudentTime(videoId, 'video')
      hasRoundStarted = false
      play()
    },
  }

  return { isPaused, hasFailed: source.hasFailed, togglePlay, listeners }
}
